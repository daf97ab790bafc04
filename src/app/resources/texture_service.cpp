/*
 * LoadTexture adds the folder "Texture" and leaves the rest to LoadTextureFullPath, which logs a
 * missing texture and returns null.
 */
#include "app/resources/texture_service.h"

#include "app/resources/resource_mgr.h"

namespace QV {

std::shared_ptr<Texture> TextureService::LoadTexture(const std::string& path) {
  return LoadTextureFullPath("Texture\\" + path);
}

std::shared_ptr<Texture> TextureService::LoadTextureFullPath(const std::string& path) {
  auto texture = ResourceMgr::Load<Texture>(path);
  if (!texture) QVLogger::LogError("加载Texture资源错误：" + path);
  return texture;
}

}  // namespace QV
