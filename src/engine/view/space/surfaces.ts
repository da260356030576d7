import {
  CanvasTexture,
  Color,
  MeshBasicMaterial,
  MeshMatcapMaterial,
  RepeatWrapping,
  SRGBColorSpace,
  type Texture,
  type Material as ThreeMaterial,
} from 'three';
import { changes } from '../../changes.ts';
import { log } from '../../log.ts';
import type { Picture } from '../../Picture.ts';
import type { Material } from '../../space/Material.ts';
import { paintCanvas, paintOf } from '../canvas.ts';
import { ballOf } from './lights.ts';

interface Surface {
  material: MeshBasicMaterial | MeshMatcapMaterial;
  version: number;
}

const surfaces = new WeakMap<Material, Surface>();
const pictures = new Map<string, Texture>();

/** The drawing library's twin of a material, brought up to date. */
export function surfaceOf(material: Material): ThreeMaterial {
  let surface = surfaces.get(material);
  if (!surface) {
    const made = material.look.light
      ? new MeshMatcapMaterial({ matcap: ballOf(material.look.light), vertexColors: true })
      : new MeshBasicMaterial();
    surface = { material: made, version: -1 };
    showCells(made);
    surfaces.set(material, surface);
  }
  if (surface.version !== material.version) update(surface, material);
  return surface.material;
}

function update(surface: Surface, { look, version }: Material): void {
  const { material } = surface;
  surface.version = version;
  material.color = new Color(look.color);
  material.transparent = look.alpha < 1 || look.flat;
  material.opacity = look.alpha;
  material.depthWrite = !look.flat;
  const map = look.picture ? textureOf(look.picture) : null;
  if (map) {
    map.repeat.set(look.tiling.x / look.cells[0], look.tiling.y / look.cells[1]);
    map.offset.set(look.offset.x, look.offset.y);
  }
  if (!material.map !== !map) material.needsUpdate = true;
  material.map = map;
  material.userData.cells = look.cells;
}

/** Each mesh of a batch shows its own cell of the sheet. */
function showCells(material: MeshBasicMaterial | MeshMatcapMaterial): void {
  material.onBeforeCompile = (shader) => {
    shader.vertexShader = shader.vertexShader
      .replace('#include <common>', '#include <common>\nattribute vec2 cell;')
      .replace('#include <uv_vertex>', '#include <uv_vertex>\n#ifdef USE_MAP\nvMapUv += cell;\n#endif');
  };
}

function textureOf(picture: Picture): Texture {
  const known = pictures.get(picture.address);
  if (known) return known;
  const texture = new CanvasTexture(paintCanvas(picture.width, picture.height, 1, () => {}));
  texture.colorSpace = SRGBColorSpace;
  texture.anisotropy = 16;
  texture.wrapS = texture.wrapT = RepeatWrapping;
  pictures.set(picture.address, texture);
  void fill(texture, picture);
  return texture;
}

async function fill(texture: Texture, picture: Picture): Promise<void> {
  try {
    const paint = await paintOf(picture);
    paint((texture.image as HTMLCanvasElement).getContext('2d')!, picture.width, picture.height);
    texture.needsUpdate = true;
    changes.version++;
  } catch {
    log.warn('picture', picture.address, 'could not be loaded');
  }
}
