// An OpenGL context without a window.
#pragma once

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include "engine/graphics/screen.h"

// Makes an OpenGL ES 3 context current on the calling thread for as long as the object lives, then
// starts the engine's drawing in it. Two of them in a row give a test a lost and a new context.
class Context {
 public:
  Context() {
    display_ = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    eglInitialize(display_, nullptr, nullptr);
    eglBindAPI(EGL_OPENGL_ES_API);
    const EGLint kind[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT,
                           EGL_NONE};
    EGLConfig config;
    EGLint count = 0;
    eglChooseConfig(display_, kind, &config, 1, &count);
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
    context_ = eglCreateContext(display_, config, EGL_NO_CONTEXT, version);
    const EGLint size[] = {EGL_WIDTH, 1280, EGL_HEIGHT, 720, EGL_NONE};
    surface_ = eglCreatePbufferSurface(display_, config, size);
    eglMakeCurrent(display_, surface_, surface_, context_);
    started = engine::StartDrawing();
  }
  ~Context() {
    // Comes first, because OpenGL calls need a current context.
    engine::StopDrawing();
    // EGL puts off destroying what is still current, so the context is released before the two
    // calls below.
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroySurface(display_, surface_);
    eglDestroyContext(display_, context_);
    // Keeps the display, and with it the driver's library: LeakSanitizer needs it to name the driver's leaks.
  }
  Context(const Context&) = delete;

  // Holds the result of StartDrawing(); tests assert it before they draw.
  bool started = false;

 private:
  EGLDisplay display_;
  EGLContext context_;
  EGLSurface surface_;
};
