import { Change } from './changes.ts';
import { log } from './log.ts';
import { composeInto, decompose, invert, type Matrix, multiplyInto, transformPoint, type Vec3 } from './math.ts';

/** Indexes in `local` at which position, rotation and scale start. */
const POSITION = 0;
const ROTATION = 3;
const SCALE = 6;

/** Position, rotation and scale of a node, relative to its parent and in the world. */
export abstract class Place {
  protected readonly local = Float64Array.of(0, 0, 0, 0, 0, 0, 1, 1, 1);
  private readonly world: Matrix = new Float64Array(16);
  /** If the world matrix is stale, those of all nodes below are stale, too. */
  private isStale = true;

  constructor(public name: string) {}

  protected abstract get above(): Place | null;
  protected abstract get below(): readonly Place[];
  /** Notifies the painters of a change; `what` is a value of `Change`. */
  protected abstract mark(what: number): void;

  // ---- position in the parent

  get x(): number {
    return this.local[POSITION]!;
  }
  set x(value: number) {
    this.setValue(POSITION, value);
  }
  get y(): number {
    return this.local[POSITION + 1]!;
  }
  set y(value: number) {
    this.setValue(POSITION + 1, value);
  }
  get z(): number {
    return this.local[POSITION + 2]!;
  }
  set z(value: number) {
    this.setValue(POSITION + 2, value);
  }
  get rotationX(): number {
    return this.local[ROTATION]!;
  }
  set rotationX(degrees: number) {
    this.setValue(ROTATION, degrees);
  }
  get rotationY(): number {
    return this.local[ROTATION + 1]!;
  }
  set rotationY(degrees: number) {
    this.setValue(ROTATION + 1, degrees);
  }
  /** Rotation of a flat picture, counterclockwise. */
  get angle(): number {
    return this.local[ROTATION + 2]!;
  }
  set angle(degrees: number) {
    this.setValue(ROTATION + 2, degrees);
  }
  get scaleX(): number {
    return this.local[SCALE]!;
  }
  set scaleX(value: number) {
    this.setValue(SCALE, value);
  }
  get scaleY(): number {
    return this.local[SCALE + 1]!;
  }
  set scaleY(value: number) {
    this.setValue(SCALE + 1, value);
  }
  get scaleZ(): number {
    return this.local[SCALE + 2]!;
  }
  set scaleZ(value: number) {
    this.setValue(SCALE + 2, value);
  }

  get position(): Vec3 {
    return { x: this.x, y: this.y, z: this.z };
  }

  get scale(): Vec3 {
    return { x: this.scaleX, y: this.scaleY, z: this.scaleZ };
  }

  setPosition(x: number, y: number, z = this.z): this {
    return this.setThreeValues(POSITION, x, y, z);
  }

  setRotation(x: number, y: number, z: number): this {
    return this.setThreeValues(ROTATION, x, y, z);
  }

  /** A single number scales all three axes. */
  setScale(x: number, y = x, z = y): this {
    return this.setThreeValues(SCALE, x, y, z);
  }

  // ---- position in the world

  /**
   * The matrix that converts the node's own coordinates to those of the world. The node reuses it, so copy it to keep
   * its values.
   */
  get worldMatrix(): Matrix {
    if (!this.isStale) return this.world;

    composeInto(this.world, this.local);
    if (this.above) multiplyInto(this.world, this.above.worldMatrix, this.world);
    this.isStale = false;

    return this.world;
  }

  get worldPosition(): Vec3 {
    const m = this.worldMatrix;
    return { x: m[12]!, y: m[13]!, z: m[14]! };
  }

  set worldPosition(point: Vec3) {
    const { x, y, z } = this.above ? this.above.toLocal(point) : point;
    this.setPosition(x, y, z);
  }

  get worldScale(): Vec3 {
    return decompose(this.worldMatrix).scale;
  }

  toWorld(point: Vec3): Vec3 {
    return transformPoint(this.worldMatrix, point);
  }

  toLocal(point: Vec3): Vec3 {
    return transformPoint(invert(this.worldMatrix), point);
  }

  /**
   * Moves the node to a place in the world, with the rotation and scale that the matrix contains. Keeps the parent, and
   * overwrites the matrix.
   */
  protected moveTo(matrix: Matrix): void {
    // The node stores its place relative to its parent, so the matrix is converted to that first.
    const parent = this.above;
    if (parent) multiplyInto(matrix, invert(parent.worldMatrix), matrix);

    const { position, rotation, scale } = decompose(matrix);
    this.local.set([position.x, position.y, position.z], POSITION);
    this.local.set([rotation.x, rotation.y, rotation.z], ROTATION);
    this.local.set([scale.x, scale.y, scale.z], SCALE);
    this.markChanged();
  }

  /** Marks the world matrix of this node and of everything below it as stale. */
  protected invalidateWorldMatrix(): void {
    // If this one is already stale, so are all below it.
    if (this.isStale) return;

    this.isStale = true;
    for (const kid of this.below) kid.invalidateWorldMatrix();
  }

  /** Sets one value of `local`. A value that isn't a number is only logged, and changes nothing. */
  private setValue(index: number, value: number): void {
    if (this.local[index] === value) return;
    if (Number.isNaN(value)) {
      log.error(`"${this.name}" was given a position, rotation or scale that is no number`);
      return;
    }

    this.local[index] = value;
    this.markChanged();
  }

  private setThreeValues(index: number, x: number, y: number, z: number): this {
    this.setValue(index, x);
    this.setValue(index + 1, y);
    this.setValue(index + 2, z);
    return this;
  }

  private markChanged(): void {
    this.invalidateWorldMatrix();
    this.mark(Change.Place);
  }
}
