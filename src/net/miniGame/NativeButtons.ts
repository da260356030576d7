import { AppConfig } from '../../core/config/AppConfig.ts';
import { type NativeButton, type Place, type Platform, platform } from './platform.ts';

type ButtonKind = keyof Platform & `create${string}Button`;
export type Tapped = (result: any) => void;

/**
 * Unseen buttons of the platform over those of the game: only a tap on them gives the game what they are for. There
 * is one of each kind.
 */
export class NativeButtons {
  private readonly made = new Map<ButtonKind, NativeButton>();

  get(kind: ButtonKind): NativeButton | undefined {
    return this.made.get(kind);
  }

  /** In place of the one before, which lay over a button of another window. */
  make(kind: ButtonKind, style: Place): NativeButton | undefined {
    this.made.get(kind)?.destroy();
    const button = platform()?.[kind]({ type: 'image', image: AppConfig.TRANSPARENT_BTN_URL, style });
    if (button) this.made.set(kind, button);
    return button;
  }

  /** What they lay over has gone. */
  hideAll(): void {
    for (const button of this.made.values()) button.hide();
  }
}
