import { Change } from './changes.ts';
import { log } from './log.ts';
import { composeInto, decompose, invert, type Matrix, multiplyInto, transformPoint, type Vec3 } from './math.ts';

/** Where position, rotation and scale start in `local`. */
const X = 0;
const ROTATION = 3;
const SCALE = 6;

/** Position, rotation and scale of a node, relative to its parent and in the world. */
export abstract class Place {
  protected readonly local = Float64Array.of(0, 0, 0, 0, 0, 0, 1, 1, 1);
  private readonly world: Matrix = new Float64Array(16);
  /** If the world matrix is stale, those of all nodes below are stale, too. */
  private stale = true;

  constructor(public name: string) {}

  protected abstract get above(): Place | null;
  protected abstract get below(): readonly Place[];
  /** Notifies the painters of a change; `what` is a value of `Change`. */
  protected abstract mark(what: number): void;

  // ---- position in the parent

  get x(): number {
    return this.local[X]!;
  }
  set x(value: number) {
    this.put(X, value);
  }
  get y(): number {
    return this.local[X + 1]!;
  }
  set y(value: number) {
    this.put(X + 1, value);
  }
  get z(): number {
    return this.local[X + 2]!;
  }
  set z(value: number) {
    this.put(X + 2, value);
  }
  get rotationX(): number {
    return this.local[ROTATION]!;
  }
  set rotationX(degrees: number) {
    this.put(ROTATION, degrees);
  }
  get rotationY(): number {
    return this.local[ROTATION + 1]!;
  }
  set rotationY(degrees: number) {
    this.put(ROTATION + 1, degrees);
  }
  /** Rotation of a flat picture, counterclockwise. */
  get angle(): number {
    return this.local[ROTATION + 2]!;
  }
  set angle(degrees: number) {
    this.put(ROTATION + 2, degrees);
  }
  get scaleX(): number {
    return this.local[SCALE]!;
  }
  set scaleX(value: number) {
    this.put(SCALE, value);
  }
  get scaleY(): number {
    return this.local[SCALE + 1]!;
  }
  set scaleY(value: number) {
    this.put(SCALE + 1, value);
  }
  get scaleZ(): number {
    return this.local[SCALE + 2]!;
  }
  set scaleZ(value: number) {
    this.put(SCALE + 2, value);
  }

  get position(): Vec3 {
    return { x: this.x, y: this.y, z: this.z };
  }

  get scale(): Vec3 {
    return { x: this.scaleX, y: this.scaleY, z: this.scaleZ };
  }

  setPosition(x: number, y: number, z = this.z): this {
    return this.putThree(X, x, y, z);
  }

  setRotation(x: number, y: number, z: number): this {
    return this.putThree(ROTATION, x, y, z);
  }

  /** A single number scales all three axes. */
  setScale(x: number, y = x, z = y): this {
    return this.putThree(SCALE, x, y, z);
  }

  // ---- position in the world

  /** The node owns this matrix; copy it to keep it. */
  get worldMatrix(): Matrix {
    if (this.stale) {
      composeInto(this.world, this.local);
      if (this.above) multiplyInto(this.world, this.above.worldMatrix, this.world);
      this.stale = false;
    }
    return this.world;
  }

  get worldPosition(): Vec3 {
    const m = this.worldMatrix;
    return { x: m[12]!, y: m[13]!, z: m[14]! };
  }

  set worldPosition(p: Vec3) {
    const { x, y, z } = this.above ? transformPoint(invert(this.above.worldMatrix), p) : p;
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

  /** Moves the node to this place in the world, without changing its parent. */
  protected moveTo(world: Matrix): void {
    if (this.above) multiplyInto(world, invert(this.above.worldMatrix), world);
    const { position: p, rotation: r, scale: s } = decompose(world);
    this.local.set([p.x, p.y, p.z, r.x, r.y, r.z, s.x, s.y, s.z]);
    this.change();
  }

  /** Marks the world matrix of this node and of everything below it as stale. */
  protected spoil(): void {
    if (this.stale) return;
    this.stale = true;
    for (const kid of this.below) kid.spoil();
  }

  private put(at: number, value: number): void {
    if (this.local[at] === value) return;
    if (Number.isNaN(value)) return void log.error(`"${this.name}" was given a place that is no number`);
    this.local[at] = value;
    this.change();
  }

  private putThree(at: number, x: number, y: number, z: number): this {
    this.put(at, x);
    this.put(at + 1, y);
    this.put(at + 2, z);
    return this;
  }

  private change(): void {
    this.spoil();
    this.mark(Change.Place);
  }
}
