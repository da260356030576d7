import {
  type BufferAttribute,
  type BufferGeometry,
  Color,
  DynamicDrawUsage,
  InstancedBufferAttribute,
  InstancedMesh,
  type Scene,
} from 'three';
import { white } from '../../space/Material.ts';
import type { MeshLook, MeshRenderer } from '../../space/MeshRenderer.ts';
import { meshOf } from './meshes.ts';
import type { Surface, Surfaces } from './surfaces.ts';

type InstancedSolids = InstancedMesh<BufferGeometry, Surface[]>;

const color = new Color();

/** Draws all 3D objects that have the same mesh and materials together, which is faster than one by one. */
export class Batch {
  /** The objects to draw, collected again for each frame. */
  readonly solids: MeshRenderer[] = [];
  private drawn: InstancedSolids | null = null;
  /**
   * The color that each object was last drawn with, so that unchanged colors aren't sent to the graphics card again.
   */
  private colors: string[] = [];

  constructor(
    private readonly scene: Scene,
    private readonly look: MeshLook,
  ) {}

  /** Whether an object that looks like this can be drawn together with the others. */
  canTake({ mesh, face, back }: MeshLook): boolean {
    return mesh === this.look.mesh && face === this.look.face && back === this.look.back;
  }

  /** Copies the position, the cell and the color of each object to what is drawn. */
  update(surfaces: Surfaces): void {
    const { solids } = this;
    if (!this.drawn || this.drawn.instanceMatrix.count < solids.length) this.enlarge();

    const { geometry, instanceMatrix, instanceColor } = this.drawn!;
    const cells = geometry.getAttribute('cell') as BufferAttribute;
    for (const [index, { node, look }] of solids.entries()) {
      // Each matrix has 16 numbers.
      instanceMatrix.array.set(node.worldMatrix, index * 16);
      cells.array[index] = look.cell;

      // Each color has three numbers.
      const hasNewColor = this.colors[index] !== look.color;
      if (hasNewColor) {
        this.colors[index] = look.color;
        color.set(look.color).toArray(instanceColor!.array, index * 3);
        instanceColor!.needsUpdate = true;
      }
    }

    instanceMatrix.needsUpdate = true;
    cells.needsUpdate = true;

    const face = this.look.face ?? white;
    this.drawn!.count = solids.length;
    this.drawn!.renderOrder = face.look.order;
    this.drawn!.material = [surfaces.get(face), surfaces.get(this.look.back ?? face)];
  }

  dispose(): void {
    if (!this.drawn) return;
    this.scene.remove(this.drawn);
    this.drawn.geometry.dispose();
    this.drawn.dispose();
    this.drawn = null;
  }

  /** Makes room for more objects. The new capacity is a power of two, so that this is rarely needed. */
  private enlarge(): void {
    this.dispose();

    const capacity = 2 ** Math.ceil(Math.log2(Math.max(8, this.solids.length)));
    const drawn = createInstances(this.look.mesh, capacity);
    this.colors = [];
    this.drawn = drawn;
    this.scene.add(drawn);
  }
}

/** Creates `capacity` copies of a mesh that are drawn together, each with a position, a cell and a color of its own. */
export function createInstances(mesh: string, capacity: number): InstancedSolids {
  const makeAttribute = (itemSize: number) =>
    new InstancedBufferAttribute(new Float32Array(capacity * itemSize), itemSize).setUsage(DynamicDrawUsage);
  const geometry = meshOf(mesh).clone().setAttribute('cell', makeAttribute(1));
  const instances: InstancedSolids = new InstancedMesh(geometry, [] as Surface[], capacity);

  instances.instanceMatrix.setUsage(DynamicDrawUsage);
  instances.instanceColor = makeAttribute(3) as InstancedBufferAttribute;
  instances.frustumCulled = false;

  return instances;
}
