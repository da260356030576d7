import { app } from '../app.ts';
import { invert, type Matrix, multiplyInto, type Vec2, type Vec3 } from '../math.ts';
import type { Node } from '../Node.ts';
import type { Picture } from '../Picture.ts';
import { registerClass } from '../registry.ts';
import { visual } from '../widgets/visual.ts';

interface CameraLook {
  kind: 'perspective' | 'orthographic';
  /** Vertical field of view, in degrees. */
  fov: number;
  /** Half of the height that an orthographic camera sees, in world units. */
  orthoHeight: number;
  /**
   * How much an orthographic camera sees below its own position, in world units. If null, it sees as much below as
   * above. With a number, a larger `orthoHeight` only shows more at the top.
   */
  below: number | null;
  near: number;
  far: number;
  /** A node is drawn only if all bits of its layer are set here. */
  mask: number;
  /** Cameras draw in ascending order, the interface after all of them. */
  order: number;
  /** What is cleared before the camera draws: everything, or only the depth buffer left by earlier cameras. */
  clear: 'color' | 'depth';
  color: string;
  /** The picture that the camera draws into, for a sprite to show. Null draws on the screen. */
  target: Picture | null;
}

/** All cameras that are shown. The first one makes the page load the code that draws 3D scenes. */
export const shownCameras = new Set<Camera>();

export interface Ray {
  from: Vec3;
  /** The direction, as a vector of length 1. */
  direction: Vec3;
}

/** A camera that looks along its node's own -z axis, with y up. */
@registerClass('Camera')
export class Camera extends visual<CameraLook>({
  kind: 'perspective',
  fov: 45,
  orthoHeight: 1,
  below: null,
  near: 0.1,
  far: 100,
  mask: 1,
  order: 0,
  clear: 'color',
  color: '#12071f',
  target: null,
}) {
  override onEnable(): void {
    shownCameras.add(this);
  }

  override onDisable(): void {
    shownCameras.delete(this);
  }

  sees(node: Node): boolean {
    return (node.layer & this.look.mask) === node.layer;
  }

  /** Width divided by height of the screen or picture that the camera draws on. */
  get aspect(): number {
    const { width, height } = this.look.target ?? app.screen;
    return width / height;
  }

  /** The matrix from the camera's space to the picture, where x, y and z go from -1 to 1. */
  get projection(): Matrix {
    const { kind, fov, orthoHeight, near, far } = this.look;
    const m = new Float64Array(16);
    const depth = far - near;

    if (kind === 'orthographic') {
      m[0] = 1 / (orthoHeight * this.aspect);
      m[5] = 1 / orthoHeight;
      m[10] = -2 / depth;
      m[13] = -this.rise / orthoHeight;
      m[14] = -(far + near) / depth;
      m[15] = 1;
      return m;
    }

    const scale = 1 / Math.tan(halfInRadians(fov));
    m[0] = scale / this.aspect;
    m[5] = scale;
    m[10] = -(far + near) / depth;
    // Copies the distance from the camera to w, by which x and y are divided. So distant objects appear smaller.
    m[11] = -1;
    m[14] = (-2 * far * near) / depth;
    return m;
  }

  /** How far the middle of the picture is above the camera's axis. */
  private get rise(): number {
    const { kind, orthoHeight, below } = this.look;
    return kind === 'orthographic' && below !== null ? orthoHeight - below : 0;
  }

  /** Returns where a point of the world appears in the interface, in design units; null if it is behind the camera. */
  toInterface(world: Vec3): Vec2 | null {
    const m = new Float64Array(16);
    multiplyInto(m, this.projection, invert(this.node.worldMatrix));

    // How far the point is in front of a perspective camera. For an orthographic one, this is always 1.
    const w = m[3]! * world.x + m[7]! * world.y + m[11]! * world.z + m[15]!;
    if (w <= 0) return null;

    // From -1 at the left and bottom edges of the screen to 1 at the right and top edges.
    const x = (m[0]! * world.x + m[4]! * world.y + m[8]! * world.z + m[12]!) / w;
    const y = (m[1]! * world.x + m[5]! * world.y + m[9]! * world.z + m[13]!) / w;

    return { x: (x * app.size.width) / 2, y: (y * app.size.height) / 2 };
  }

  /**
   * Returns the point of the world that appears at a point of the interface. `depth` goes from 0 at the near plane to 1
   * at the far plane.
   */
  toWorld(point: Vec2, depth: number): Vec3 {
    const { kind, fov, orthoHeight, near, far } = this.look;
    const distance = near + (far - near) * depth;
    // Half of the height that the camera sees at this distance.
    const halfHeight = kind === 'orthographic' ? orthoHeight : distance * Math.tan(halfInRadians(fov));

    const x = ((2 * point.x) / app.size.width) * halfHeight * this.aspect;
    const y = ((2 * point.y) / app.size.height) * halfHeight + this.rise;
    return this.node.toWorld({ x, y, z: -distance });
  }

  /** Returns the ray from the near plane through a point of the interface. */
  rayAt(point: Vec2): Ray {
    const from = this.toWorld(point, 0);
    const to = this.toWorld(point, 1);
    const way = { x: to.x - from.x, y: to.y - from.y, z: to.z - from.z };
    const length = Math.hypot(way.x, way.y, way.z);
    return { from, direction: { x: way.x / length, y: way.y / length, z: way.z / length } };
  }
}

/** Returns half of an angle, converted from degrees to radians. */
const halfInRadians = (degrees: number): number => (degrees * Math.PI) / 360;
