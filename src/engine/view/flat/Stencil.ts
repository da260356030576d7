import { Mesh, MeshGeometry } from 'pixi.js';

const SEGMENTS = 64;
/** Enlarges the polygon of a circle slightly, so that its straight sides don't cut into the circle. */
const CIRCLE_SCALE = 1 / Math.cos(Math.PI / SEGMENTS);

const CIRCLE = createFan(Array.from({ length: SEGMENTS + 1 }, (_, i) => onCircle((2 * Math.PI * i) / SEGMENTS)));
const SQUARE = createFan([
  [0, 0],
  [1, 0],
  [1, 1],
  [0, 1],
]);

/**
 * A shape used as a mask: it shows what is inside it and hides the rest. Boxes and ellipses are cheap, because they
 * only stretch a shared outline.
 */
export class Stencil extends Mesh<MeshGeometry> {
  constructor() {
    super({ geometry: SQUARE });
  }

  box(x: number, y: number, width: number, height: number): void {
    this.setShape(SQUARE, x, y, width, height);
  }

  ellipse(x: number, y: number, width: number, height: number): void {
    this.setShape(CIRCLE, x + width / 2, y + height / 2, width / 2, height / 2);
  }

  /**
   * Sets the shape to a sector of a circle. It starts at the top and runs clockwise, or counterclockwise if `turn` is
   * negative. `turn` is in radians.
   */
  pie(x: number, y: number, radius: number, turn: number): void {
    // Even an empty sector needs one triangle, because the graphics card must never be given an empty mesh.
    const steps = Math.max(1, Math.ceil((Math.abs(turn) / (2 * Math.PI)) * SEGMENTS));
    const rimPoints = Array.from({ length: steps + 1 }, (_, i) => onCircle((turn * i) / steps - Math.PI / 2));
    this.setShape(createFan([[0, 0], ...rimPoints]), x, y, radius, radius);
  }

  override destroy(): void {
    this.replaceGeometry(SQUARE);
    super.destroy();
  }

  private setShape(outline: MeshGeometry, x: number, y: number, width: number, height: number): void {
    this.replaceGeometry(outline);
    this.position.set(x, y);
    this.scale.set(width, height);
  }

  /** Replaces the outline, and destroys the old one unless it is shared. */
  private replaceGeometry(next: MeshGeometry): void {
    const oldGeometry = this.geometry;
    this.geometry = next;

    const isShared = oldGeometry === SQUARE || oldGeometry === CIRCLE;
    if (!isShared) oldGeometry.destroy(true);
  }
}

/** Returns a point on a circle with a radius of about 1. */
function onCircle(angle: number): [number, number] {
  return [Math.cos(angle) * CIRCLE_SCALE, Math.sin(angle) * CIRCLE_SCALE];
}

/** Builds triangles that all share the first point. */
function createFan(points: [x: number, y: number][]): MeshGeometry {
  const positions = new Float32Array(points.flat());
  // The triangles are given by the indexes of their corners: 0 1 2, 0 2 3, and so on.
  const indices = new Uint32Array(points.slice(2).flatMap((_, i) => [0, i + 1, i + 2]));
  return new MeshGeometry({ positions, uvs: new Float32Array(positions.length), indices });
}
