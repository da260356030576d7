import { D } from '../../../core/config/D.ts';
import { shuffleArray } from '../../../core/tools/random.ts';
import { hub } from '../../../hub.ts';
import { dressOf } from '../items.ts';
import { type Popup, popup } from '../PopupQueue.ts';
import { closeFormButton, type PopupButton, wearButtons } from './buttons.ts';
import { cellOf, effectOf, type Reward, type RewardCell, receiveDresses } from './rewards.ts';
import type { PopupData } from './UiPropRewards.ts';

declare module '../../../hub.ts' {
  interface Hub {
    uiPanicReward: typeof uiPanicReward;
  }
}

/** Everything that the popup for drawn rewards shows. */
export interface PanicView {
  /** The cells, with their positions relative to the centre of the list. */
  cells: (RewardCell & { x: number; y: number })[];
  effect: string;
  /** Whether to explain how the tile-moving effect is used. */
  tip: boolean;
  buttons: PopupButton[];
}

const FORM = 'uiPanicReward';
const MAX_LINE = 5;
const SPACE_X = 150;
const SPACE_Y = 160;
const EXPLAINED_DRESS = 3_000_002;

export const uiPanicReward = {
  showProp(data: PopupData): void {
    hub.userManager.queuePopups(() => panicPopup(data));
  },
};

export function panicPopup({ props }: PopupData): Popup {
  return popup(FORM, (form) => form.show(viewOf(props)));
}

function viewOf(props: Reward[]): PanicView {
  const dresses = receiveDresses(props);
  return {
    cells: shuffleArray(props).map((reward, index) => ({ ...drawnCell(reward), ...placeOf(index, props.length) })),
    effect: effectOf(props),
    tip: dresses.at(-1)?.equip_id === EXPLAINED_DRESS,
    buttons: [closeFormButton(FORM, 'cancelBtn'), ...wearButtons(dresses)],
  };
}

function drawnCell(reward: Reward): RewardCell {
  const cell = cellOf({ ...reward, replacement: undefined }, ({ prop_num }) => `x${prop_num}`);
  return { ...cell, name: dressOf(D.itemList[reward.prop_id])?.dressAlias || cell.name };
}

/** Returns the position of a cell. An incomplete second row is aligned left with the first. */
export function placeOf(index: number, count: number): { x: number; y: number } {
  const columns = Math.min(count, MAX_LINE);
  const rows = Math.ceil(count / MAX_LINE);
  return {
    x: ((index % MAX_LINE) - (columns - 1) / 2) * SPACE_X,
    y: ((rows - 1) / 2 - Math.floor(index / MAX_LINE)) * SPACE_Y,
  };
}
