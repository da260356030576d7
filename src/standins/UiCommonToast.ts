import type { Vec3 } from '../engine/math.ts';
import type { Node } from '../engine/Node.ts';
import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The floating bubble. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiCommonToast: UiFrmBase & {
      /** The content's component, null when it can't be had or another content came meanwhile. */
      setViewUri(
        prefab: string,
        component: string,
        follow: Node | null,
        alignMode: number,
        offset?: Vec3,
      ): Promise<UiFrmBase | null>;
      setDelayClose(seconds?: number): void;
      setClickableOutside(on: boolean): void;
      setBgMask(opacity: number): void;
    };
  }
}
