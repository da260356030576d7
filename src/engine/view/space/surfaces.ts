import {
  BackSide,
  CanvasTexture,
  type Color,
  ExternalTexture,
  FrontSide,
  MeshBasicMaterial,
  MeshMatcapMaterial,
  RepeatWrapping,
  SRGBColorSpace,
  type Texture,
  Vector2,
  Vector4,
} from 'three';
import { changes } from '../../changes.ts';
import { clamp } from '../../math.ts';
import type { Paint, Picture } from '../../Picture.ts';
import type { Light, Material, MaterialLook } from '../../space/Material.ts';
import { paintCanvas, paintNow, paintOf } from '../canvas.ts';
import { textures } from '../flat/textures.ts';
import { ballOf } from './lights.ts';

/** Returns the texture that a camera draws into and that the interface shows, with its size in pixels. */
export type PictureTextures = (picture: Picture) => { texture: WebGLTexture; width: number; height: number };

export type Surface = MeshBasicMaterial | MeshMatcapMaterial;

interface Counterpart {
  surface: Surface;
  light: Light | null;
  version: number;
  /** Tiling and offset of the picture. They are stored for each surface, because several surfaces share a texture. */
  frame: Vector4;
  cells: Vector2;
}

/** Creates the 3D library's own materials and textures for the materials of this engine, and keeps them up to date. */
export class Surfaces {
  private counterparts = new WeakMap<Material, Counterpart>();
  private readonly allSurfaces = new Set<Surface>();
  private readonly pictures = new Map<string, Texture>();

  constructor(private readonly cameraPictures: PictureTextures) {}

  get isEmpty(): boolean {
    return !this.allSurfaces.size;
  }

  /** Whether the 3D library's material for one of this engine's materials exists and has its current look. */
  has(material: Material): boolean {
    const counterpart = this.counterparts.get(material);
    return counterpart?.version === material.version;
  }

  /** Returns the 3D library's material for one of this engine's materials, with its current look. */
  get(material: Material): Surface {
    const { look, version } = material;
    let counterpart = this.counterparts.get(material);
    // Materials with another lighting need another class of the 3D library, or another texture.
    if (!counterpart || counterpart.light !== look.light) {
      counterpart?.surface.dispose();
      counterpart = makeCounterpart(look.light);
      this.counterparts.set(material, counterpart);
      this.allSurfaces.add(counterpart.surface);
    }

    if (counterpart.version !== version) {
      counterpart.version = version;
      this.update(counterpart, look);
    }

    return counterpart.surface;
  }

  /** Releases all materials and textures. Those that are still needed are created again. */
  clear(): void {
    for (const surface of this.allSurfaces) surface.dispose();
    // Textures that cameras draw into aren't released here, because the interface owns them.
    for (const texture of this.pictures.values()) if (texture instanceof CanvasTexture) texture.dispose();
    this.counterparts = new WeakMap();
    this.allSurfaces.clear();
    this.pictures.clear();
  }

  /** Copies the look of a material to the 3D library's one. */
  private update({ surface, frame, cells }: Counterpart, look: MaterialLook): void {
    const { tiling, offset } = look;
    // A mirrored picture is read backwards, so reading starts at its end.
    const startX = offset.x + (tiling.x < 0 ? 1 : 0);
    const startY = offset.y + (tiling.y < 0 ? 1 : 0);
    frame.set(tiling.x, tiling.y, startX, startY);
    cells.set(...look.cells);

    const oldProgramKey = programKey(surface);
    (surface.color as Color).set(look.color);
    surface.opacity = look.alpha;
    surface.transparent = look.alpha < 1 || look.flat || look.order !== 0;
    surface.depthWrite = !look.flat;
    surface.side = look.inside ? BackSide : FrontSide;
    surface.map = look.picture ? this.textureOf(look.picture) : null;

    // If anything has changed that the shader program depends on, the 3D library has to choose another program.
    surface.needsUpdate = programKey(surface) !== oldProgramKey;
  }

  /** Returns the 3D library's texture for a picture. Surfaces with the same picture share it. */
  private textureOf(picture: Picture): Texture {
    const existingTexture = this.pictures.get(picture.address);
    if (existingTexture) return existingTexture;

    const isFromCamera = picture.fromBelow;
    const texture = isFromCamera ? new CameraTexture(() => this.cameraPictures(picture).texture) : makeTexture(picture);
    texture.colorSpace = SRGBColorSpace;
    this.pictures.set(picture.address, texture);

    return texture;
  }
}

/** Returns the painted pictures of a surface. A picture that a camera draws into isn't among them. */
export function texturesOf(surface: Surface): CanvasTexture[] {
  const textures = surface instanceof MeshMatcapMaterial ? [surface.matcap, surface.map] : [surface.map];
  return textures.filter((texture) => texture instanceof CanvasTexture);
}

/** Everything that the shader program of a surface depends on. */
const programKey = ({ transparent, side, map }: Surface) => `${transparent} ${side} ${map?.constructor.name}`;

/** Creates a material of the 3D library with this lighting. The rest of its look is set by `update`. */
function makeCounterpart(light: Light | null): Counterpart {
  const surface = light
    ? new MeshMatcapMaterial({ matcap: ballOf(light), vertexColors: true })
    : new MeshBasicMaterial({ vertexColors: true });
  const frame = new Vector4();
  const cells = new Vector2();

  // Makes the library's shader show only the part of the picture that `frame` and `cells` select.
  surface.onBeforeCompile = (shader) => {
    shader.uniforms.frame = { value: frame };
    shader.uniforms.cells = { value: cells };
    shader.vertexShader = shader.vertexShader
      .replace('#include <common>', `#include <common>\n${FRAME_SHADER}`)
      .replace('#include <uv_vertex>', '#include <uv_vertex>\n#ifdef USE_MAP\nvMapUv = framed(vMapUv);\n#endif');
  };

  return { surface, light, version: -1, frame, cells };
}

/**
 * Selects one cell of a picture that is divided into rows and columns. Cells are counted from the upper left, but
 * texture coordinates start at the bottom.
 */
const FRAME_SHADER = `
attribute float cell;
uniform vec4 frame;
uniform vec2 cells;
vec2 framed(vec2 point) {
  float row = floor((cell + 0.5) / cells.x);
  vec2 corner = vec2(cell - row * cells.x, cells.y - 1.0 - mod(row, cells.y));
  return (point * frame.xy + frame.zw + corner) / cells;
}`;

/**
 * A texture that a camera draws into, shown on a 3D object. It contains screen colors (sRGB), which the 3D library
 * converts to linear ones only for video textures. That's why this one claims to be a video.
 */
class CameraTexture extends ExternalTexture {
  readonly isVideoTexture = true;

  constructor(private readonly find: () => WebGLTexture) {
    super();
  }

  /** Called by the 3D library once in each frame that shows the texture. */
  update(): void {
    this.sourceTexture = this.find();
  }
}

/** Creates the texture of a picture. If its files haven't loaded yet, it is painted again afterwards. */
function makeTexture(picture: Picture): Texture {
  // Until the files have loaded, the picture is empty, or shows only its background.
  const { source } = picture;
  const isSolid = typeof source === 'object' && source.isSolid;
  const placeholder: Paint = isSolid ? (context) => source.paint(context, []) : () => {};

  const paint = paintNow(picture);
  const density = clamp(textures.density, 1, 1.5);
  const canvas = paintCanvas(picture.width, picture.height, density, paint ?? placeholder);
  const texture = new CanvasTexture(canvas);
  // Keeps pictures sharp on surfaces that are seen at a flat angle.
  texture.anisotropy = 16;
  texture.wrapS = RepeatWrapping;
  texture.wrapT = RepeatWrapping;
  if (!paint) void paintTexture(texture, picture, density);

  return texture;
}

/** Paints the picture once its files have loaded. */
async function paintTexture(texture: Texture, picture: Picture, density: number): Promise<void> {
  const paint = await paintOf(picture);
  texture.image = paintCanvas(picture.width, picture.height, density, paint);
  texture.needsUpdate = true;
  changes.version++;
}
