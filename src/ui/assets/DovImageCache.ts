import type { Picture } from '../../engine/Picture.ts';

declare module '../../hub.ts' {
  interface Hub {
    dovImageCache: DovImageCache;
  }
}

/** Keeps a single picture for each image that was loaded. */
export class DovImageCache {
  readonly imgMap = new Map<string, Picture>();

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
