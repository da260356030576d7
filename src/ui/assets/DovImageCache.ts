import type { Picture } from '../../engine/Picture.ts';

declare module '../../hub.ts' {
  interface Hub {
    dovImageCache: DovImageCache;
  }
}

/** Keeps a single picture for each image that was loaded. */
export class DovImageCache {
  readonly imgMap = new Map<string, Picture>();

  /** Returns the picture that was first passed for the same address. If this is the first one, it is kept. */
  getSpriteFrame(image: Picture | null | undefined): Picture | null {
    if (!image) return null;

    const cached = this.imgMap.get(image.address);
    if (cached) return cached;

    this.imgMap.set(image.address, image);
    return image;
  }

  clear(): void {
    this.imgMap.clear();
  }
}
