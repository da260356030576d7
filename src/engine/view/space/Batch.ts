import { Color, DynamicDrawUsage, Group, InstancedBufferAttribute, InstancedMesh, Matrix4 } from 'three';
import { type Material, materialOf } from '../../space/Material.ts';
import type { MeshRenderer } from '../../space/MeshRenderer.ts';
import { meshOf } from './meshes.ts';
import { surfaceOf } from './surfaces.ts';

const matrix = new Matrix4();
const color = new Color();

/** All solids with one mesh and the same materials, drawn in one go. */
export class Batch {
  readonly group = new Group();
  private parts: InstancedMesh[] = [];
  private room = 0;
  private count = 0;

  constructor(
    private readonly mesh: string,
    private readonly face: Material,
    private readonly back: Material,
  ) {}

  begin(): void {
    this.count = 0;
  }

  add(solid: MeshRenderer): void {
    if (this.count === this.room) this.grow();
    const i = this.count++;
    const [columns, rows] = this.face.look.cells;
    const { cell } = solid.look;
    matrix.fromArray(solid.node.worldMatrix);
    color.set(solid.look.color);
    for (const part of this.parts) {
      part.setMatrixAt(i, matrix);
      part.setColorAt(i, color);
      // Sheets count their cells from the upper left, pictures their height from below.
      const shift =
        part === this.parts[0] ? [(cell % columns) / columns, 1 - (1 + Math.floor(cell / columns)) / rows] : [0, 0];
      (part.geometry.getAttribute('cell') as InstancedBufferAttribute).setXY(i, shift[0]!, shift[1]!);
    }
  }

  end(): void {
    this.group.visible = this.count > 0;
    this.parts.forEach((part, i) => {
      part.count = this.count;
      part.material = surfaceOf(i ? this.back : this.face);
      part.instanceMatrix.needsUpdate = true;
      if (part.instanceColor) part.instanceColor.needsUpdate = true;
      part.geometry.getAttribute('cell').needsUpdate = true;
    });
  }

  dispose(): void {
    for (const part of this.parts) part.dispose();
  }

  private grow(): void {
    const before = this.parts;
    this.room = Math.max(16, this.room * 2);
    const { face, back } = meshOf(this.mesh);
    this.parts = [face, ...(back ? [back] : [])].map((shape, i) => {
      const geometry = shape.clone();
      geometry.setAttribute(
        'cell',
        new InstancedBufferAttribute(new Float32Array(this.room * 2), 2).setUsage(DynamicDrawUsage),
      );
      const part = new InstancedMesh(geometry, surfaceOf(i ? this.back : this.face), this.room);
      part.instanceMatrix.setUsage(DynamicDrawUsage);
      part.frustumCulled = false;
      copyInstances(before[i], part, this.count);
      return part;
    });
    this.group.clear();
    this.group.add(...this.parts);
    for (const part of before) part.dispose();
  }
}

function copyInstances(from: InstancedMesh | undefined, to: InstancedMesh, count: number): void {
  for (let i = 0; from && i < count; i++) {
    from.getMatrixAt(i, matrix);
    to.setMatrixAt(i, matrix);
    from.getColorAt(i, color);
    to.setColorAt(i, color);
    const cell = from.geometry.getAttribute('cell');
    (to.geometry.getAttribute('cell') as InstancedBufferAttribute).setXY(i, cell.getX(i), cell.getY(i));
  }
}

export const WHITE = materialOf('white');
