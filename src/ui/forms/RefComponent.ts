import { Component } from '../../engine/Component.ts';

/** A loaded asset that counts its users. */
interface RefCounted {
  addRef(): void;
  decRef(): void;
}

/** Keeps the assets that it uses from being released until it is destroyed. */
export class RefComponent extends Component {
  private readonly retained = new Set<RefCounted>();

  /**
   * Keeps an asset loaded until `release` is called or the component is destroyed. Unused so far; for windows that load
   * assets which count their users.
   */
  retain(asset: RefCounted): void {
    if (this.retained.has(asset)) return;
    this.retained.add(asset);
    asset.addRef();
  }

  release(asset: RefCounted): void {
    if (this.retained.delete(asset)) asset.decRef();
  }

  /**
   * Returns whether the component currently keeps this asset loaded. Unused so far; for windows that may request the
   * same asset several times.
   */
  hasCacheAsset(asset: RefCounted): boolean {
    return this.retained.has(asset);
  }

  releaseAll(): void {
    for (const asset of [...this.retained].reverse()) this.release(asset);
  }

  override onDestroy(): void {
    this.releaseAll();
  }
}
