import { registerAssets } from '../../../engine/assets/assets.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import type { Element, NodeProps } from '../../../ui/kit/layout.ts';

interface FrameOptions {
  title: string;
  /** The address from which other windows load the page without its frame, to embed it. */
  hostedAt?: string;
}

/** How much larger the frame is than the page inside it, and how far the page is below the frame's center. */
const FRAME = { extraWidth: 64, extraHeight: 120, pageOffset: 31 };

/** Registers a class as the window of an activity: its page in a frame with a title and a close button. */
export function activityWindow<Address extends string>(
  address: Address,
  { title, hostedAt }: FrameOptions,
  page: Element<any, any>,
): ReturnType<typeof window<Address>> {
  const [width, height] = page.place.size!;
  const frameSize = [width + FRAME.extraWidth, height + FRAME.extraHeight] as const;
  const positionInFrame = [0, -FRAME.pageOffset] as const;
  const framedPage = { ...page, place: { ...page.place, at: positionInFrame } };
  const frame = dialog({ size: frameSize, title }, { 'framedPage@': framedPage, 'btn_close@': closeBtn() });

  // Other windows load the page without its frame from this address.
  if (hostedAt) registerAssets('prefab', { [hostedAt]: page });

  return window(address, frame);
}

/**
 * The button that opens the activity's rules. It has to be named `btn_rule`; the base class shows it only if there are
 * rules.
 */
export const ruleBtn = (place: NodeProps = {}): Element<'Button' | 'Sprite' | 'UITransform'> =>
  roundBtn('art://glyph-help', { size: [44, 44], ...place });
