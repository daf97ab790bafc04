/*
 * Two effects light the air and a third feeds shadow materials, each driven by values that a
 * component pushes into a material as frames pass. The beams need three things in step: a second
 * camera that draws the people, the "air" shader that marches along lines of sight and looks each
 * place up in that picture, and a pass on the viewing camera that lays the result over the room.
 * The haze is one square with its own shader, which needs no second camera. The last component
 * hands on the light's position or direction in the camera's space.
 */
#include "fx/light_volumes.h"

#include <array>
#include <cmath>

#include "engine/core/world.h"
#include "engine/graphics/light.h"
#include "engine/graphics/material.h"
#include "framework/geometry/map_plane.h"
#include "fx/layer_camera.h"

namespace QV {

namespace {

// `at` is the depth along a line of sight from the eye. Everybody stands on the room's plane, so a place in the air is
// lit unless its light passed that plane where somebody stands.
const char* const kBeamShader = R"(
uniform sampler2D casters, _DitherMap;
uniform vec2 low, high;
uniform vec3 sun;
uniform vec4 lightColor;
uniform float depth, _RayMarchingStep, _MaxRayLength, _VolumetricLightIntensity, _VolumetricShadowIntenstiy,
    _ScatteringFactor, _MinShadow, _ShadowAttenuation;
vec4 shade() {
  vec3 ray = vec3(mix(low, high, uv), 1.0);
  float part = min(depth, _MaxRayLength / length(ray)) / _RayMarchingStep;
  float at = part * texture(_DitherMap, gl_FragCoord.xy / 4.0).a, lit = 0.0;
  for (float i = 0.0; i < _RayMarchingStep; ++i, at += part) {
    vec2 passed = ray.xy * at + sun.xy / sun.z * (depth - at);
    lit += 1.0 - texture(casters, (passed / depth - low) / (high - low)).a;
  }
  float g = _ScatteringFactor, towards = dot(normalize(ray), -sun);
  float scattered = (1.0 - g * g) / (12.57 * pow(1.0 + g * g - 2.0 * g * towards, 1.5));
  float dark = exp(-_ShadowAttenuation * (_RayMarchingStep - lit) * part * length(ray));
  return vec4(lightColor.rgb * lit * part * scattered * _VolumetricLightIntensity,
              mix(1.0, max(dark, _MinShadow), _VolumetricShadowIntenstiy));
})";

// Sums the light that places within the lamp's radius scatter towards the eye. The square lies in the middle of that
// sphere.
const bool isHazeKnown = [] {
  // For a place on the square the shader finds the stretch of the line of sight inside the lamp's
  // sphere: `within` is the squared half of that stretch, so zero or less means that the line
  // misses. With radius 2 and a line passing 1 from the lamp, it is 4 - 1 = 3 and `reach` is about
  // 1.73. Eight places are measured, in the middle of equal parts, the first at -0.875 of `reach`.
  // Light falls to nothing at the sphere's surface, so the square shows no edge. OnUpdate does not
  // set `density`, so the 1 given here holds.
  AddShaders({{"haze", {{"density", {1}}}, {{R"(
uniform vec3 eye, _VolumeLightPos;
uniform float density;
uniform vec4 _MieScatteringFactor, lightColor;
vec4 shade() {
  const float kSteps = 8.0;
  vec3 ray = normalize(vec3(place, _VolumeLightPos.z) - eye), lamp = _VolumeLightPos - eye;
  vec4 mie = _MieScatteringFactor;
  float middle = dot(lamp, ray);
  float within = 1.0 / mie.w - dot(lamp, lamp) + middle * middle;
  if (within <= 0.0) return vec4(0);
  float reach = sqrt(within), sum = 0.0;
  for (float i = 0.5; i < kSteps; ++i) {
    vec3 p = ray * (middle + reach * (i / kSteps * 2.0 - 1.0)) - lamp;
    float light = 1.0 - dot(p, p) * mie.w;
    sum += light * light * mie.x / pow(mie.y - mie.z * dot(normalize(p), -ray), 1.5);
  }
  return vec4(lightColor.rgb * density * sum * reach * 2.0 / kSteps, 0);
})"}}}});
  // The constant exists for its side effect: initialising it registers the haze shader once.
  return true;
}();

}  // namespace

// --- Beams

std::string AirShader(int downSample) {
  // The number of halvings is built into the steps, so each value of `downSample` gets a shader of
  // its own name, which later calls find again.
  const std::string name = "air" + std::to_string(downSample);
  if (FindShader(name)) return name;
  auto [up, across] = Softening();
  up.halvings = across.halvings = downSample;
  // The beams are softened twice in both directions while still small, which smooths the grain of
  // the dithered start. The last step works on the full picture: alpha says how much of the room
  // remains, and the colour of the air is added on top.
  AddShaders({{name, {}, {{kBeamShader, downSample}, up, across, up, across, {R"(
    vec4 shade() { vec4 air = here(); return vec4(texture(original, uv).rgb * air.a + air.rgb, 1); })"}}}});
  return name;
}

// Each of 0..15 occurs once in the order, and neighbours differ widely. Place 1 gives 8 / 16 * 255
// = 127, and the largest value is 239, so the shader's first place never starts a whole part late.
// The mask keeps other numbers within the table.
std::uint8_t VolumetricShadow::GetDitherColor(int place) {
  constexpr std::array kOrder{0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5};
  return static_cast<std::uint8_t>(kOrder[place & 15] * 0.0625f * 255);
}

void VolumetricShadow::OnEnable() {
  cam = CameraFor(object());
  if (!cam) return;
  std::vector<std::uint32_t> pixels;
  // The factor copies the byte into all four channels; the shader reads it from alpha.
  for (int i = 0; i < 16; ++i) pixels.push_back(GetDitherColor(i) * 0x01010101u);
  const auto dither = std::make_shared<Texture>(4, 4, std::move(pixels));
  // Without blending, and repeated every four pixels, each pixel gets exactly one of the sixteen
  // values.
  dither->smooth = false;
  dither->repeat = true;
  casters = NewLayerCamera("casters", cam->object(), *cam, "Role");
  casters->layers |= LayerMask("ShadowOnRole");
  casters->SetEnabled(true);  // it draws before `cam`
  // The shader is chosen here, so a change of `downSample` while enabled reaches the casters'
  // picture but not the beams until the component is enabled again.
  mat = std::make_shared<Material>(AirShader(downSample));
  mat->SetTexture("_DitherMap", dither);
  cam->passes.push_back(mat);
}

void VolumetricShadow::OnDisable() {
  // The pass goes with the casters' camera, since it reads the picture which that camera draws.
  // When OnEnable found no camera, both are null and nothing needs undoing.
  if (cam) std::erase(cam->passes, mat);
  if (casters) Destroy(&casters->object());
}

void VolumetricShadow::OnLateUpdate() {
  if (!cam || !casters || !sun) return;
  FitTarget(*casters, downSample);
  // Set after FitTarget, so that the material holds the target fitted for this frame.
  mat->SetTexture("casters", casters->target);
  // Half the height of the view at depth 1. For 60 degrees it is about 0.58, so at depth 10 the
  // view reaches 5.8 up and down. The shader's rays have z = 1 as well, which makes a ray times a
  // depth a place in the view.
  const float high = std::tan(cam->fieldOfView / 2 * kDegrees);
  const Vec3 corner{high * cam->Aspect(), high, 1};
  mat->SetVector("high", corner);
  mat->SetVector("low", corner * -1);
  // The shader divides by the z of this direction and uses it beside rays in the camera's axes. It
  // therefore needs a sun that does not shine along the room's plane, and a camera that is not
  // turned.
  mat->SetVector("sun", sun->forward());
  mat->SetColor("lightColor", lightColor);
  // The shader turns the greatest length into a depth by dividing it by the ray's length: 15 along
  // a ray of length 1.25 is depth 12. With the room at depth 10 the nearer limit wins, and 16
  // steps are 0.625 apart.
  for (const auto& [name, value] : std::initializer_list<std::pair<const char*, float>>{
           {"depth", MapPlane::mapZ - cam->object().position().z},
           {"reach", samplerScale},
           {"_RayMarchingStep", static_cast<float>(rayMarchingStep)},
           {"_MaxRayLength", maxRayLength},
           {"_VolumetricLightIntensity", volumetricLightIntenstiy},
           {"_VolumetricShadowIntenstiy", volumetricShadowIntenstiy},
           {"_ScatteringFactor", lightScatteringFactor},
           {"_MinShadow", minShadow},
           {"_ShadowAttenuation", shadowAttenuation}})
    mat->SetFloat(name, value);
}

// --- Haze

void VolumeRayMarchingLight::OnEnable() { lightComponent = object().GetOrAdd<Light2D>(); }

void VolumeRayMarchingLight::OnUpdate() {
  auto* picture = object().Get<Renderer>();
  const Camera* camera = Camera::Main();
  if (!picture || !picture->material || !lightComponent || !camera) return;
  const float r = lightComponent->radius, g = MieScatteringG;
  // The square is one unit wide, so twice the radius makes it just span the lamp's sphere: radius
  // 3 gives 6.
  object().SetLocalScale({2 * r, 2 * r, 2 * r});
  Material& material = picture->OwnMaterial();
  material.SetVector("eye", camera->object().position());
  material.SetVector("_VolumeLightPos", object().position());
  // The parts of the scattering formula that are the same for all pixels, then the inverse square
  // of the radius, which must not be 0. For g = 0.5 the first three are about 0.06, 1.25 and 1.
  material.SetColor("_MieScatteringFactor", {(1 - g * g) / (4 * kPi), 1 + g * g, 2 * g, 1 / (r * r)});
  material.SetColor("lightColor", lightComponent->color * lightComponent->intensity);
}

// --- Shadows

void ShadowVolumeExtrusion_1::OnDisable() {
  // Leaves neither a place nor a direction behind in the material, which outlives this component's
  // work.
  if (extrusionMat) extrusionMat->SetColor("_LightPosition", {0, 0, 0, 0});
}

// The lamp's place, or the direction towards the sun, in the camera's space with z reversed.
void ShadowVolumeExtrusion_1::OnLateUpdate() {
  const Camera* camera = CameraFor(object());
  if (!camera || !shadowLight || !extrusionMat) return;
  const bool lamp = shadowLight->Get<Light2D>();
  // A place needs the camera's position and rotation, a direction only the rotation. The fourth
  // number tells them apart: a lamp at (1, 2, 5) before the camera becomes (1, 2, -5, 1), while a
  // sun ends in 0.
  const Vec3 p = lamp ? camera->object().ToLocal(shadowLight->position())
                      : camera->object().rotation().Inverse() * (shadowLight->forward() * -1);
  extrusionMat->SetColor("_LightPosition", {p.x, p.y, -p.z, lamp ? 1.0f : 0.0f});
}

}  // namespace QV
