import { registerAssets } from '../../../engine/assets/assets.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import type { Element, Place } from '../../../ui/kit/layout.ts';

interface Frame {
  title: string;
  /** Address under which hosts look for the page alone. */
  hostedAt?: string;
}

/**
 * Makes a class the window of an activity at that address: its page in a frame with a title and a closing button. A
 * host that knows the page gets it bare.
 */
export function activityWindow(
  address: string,
  { title, hostedAt }: Frame,
  page: Element<any, any>,
): (type: new () => object) => void {
  const [width, height] = page.place.size!;
  const inside = { ...page, place: { ...page.place, at: [0, -31] as const } };
  const frame = dialog({ size: [width + 64, height + 120], title }, { page: inside, 'btn_close@': closeBtn() });
  if (hostedAt) registerAssets('prefab', { [hostedAt]: page });
  return window(address, frame);
}

/** Opens the activity's rules, as `btn_rule`; the base shows it where there are any. */
export const ruleBtn = (place: Place = {}): Element<'Button' | 'Sprite' | 'UITransform'> =>
  roundBtn('art://glyph-help', { size: [44, 44], ...place });
