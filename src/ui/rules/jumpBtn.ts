import { canShare } from '../../core/tools/shareFor.ts';
import type { Node } from '../../engine/Node.ts';
import { setText } from '../kit/elements/basic.ts';
import { btn } from '../kit/elements/buttons.ts';
import { PAGE_SIZE } from './activityPage.ts';

/** What a tap on an activity's picture does, by its `jump`. */
export const Jump = { GO: 1, SHARE: 6, CLAIM: 7 } as const;

const BUTTON_TEXTS: Record<number, string | undefined> = {
  [Jump.GO]: '前往',
  [Jump.SHARE]: '去分享',
  [Jump.CLAIM]: '领取',
};

const [width, height] = PAGE_SIZE;
const size = [196, 68] as const;

/** Button on an activity's picture, which shows that the picture can be tapped. */
export const jumpBtn = btn('', { at: [width / 2 - 124, 60 - height / 2], size, hidden: true });

interface PictureState {
  jump?: number;
  link?: number;
  share_id?: number;
  /** Not 0 once the reward was claimed. */
  receive_reward_id?: number;
}

/** Shows on the button what a tap does. The button is hidden if that isn't possible at the moment. */
export function showJumpBtn(node: Node, { jump = 0, link, share_id = 0, receive_reward_id }: PictureState): void {
  const isPossible: Record<number, boolean | undefined> = {
    [Jump.GO]: !!link,
    [Jump.SHARE]: canShare({ type: share_id }),
    [Jump.CLAIM]: !receive_reward_id,
  };

  node.active = !!isPossible[jump];
  setText(node, BUTTON_TEXTS[jump] ?? '');
}
