import { app } from '../app.ts';
import { ScreenFitted } from './ScreenFitted.ts';
import { transformOf } from './UITransform.ts';

/** Enlarges a background if the screen is larger. */
export class LargeBackground extends ScreenFitted {
  /** Whether the background only gets wider, because something in front of it has to match its height. */
  keepsHeight = false;

  override align(): void {
    const { width, height } = transformOf(this.node);
    const widthScale = Math.max(app.size.width / width, 1);
    const heightScale = app.size.height / height;

    if (this.keepsHeight) this.node.setScale(widthScale, 1);
    else this.node.setScale(Math.max(widthScale, heightScale));
  }
}
