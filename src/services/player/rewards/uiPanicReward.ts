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

/** Everything that the popup for items from a prize draw shows. */
export interface PanicView {
  /** The cells of the items, with their positions relative to the center of the list. */
  cells: (RewardCell & { x: number; y: number })[];
  effect: string;
  /** Whether to explain when the visual effect that the player has won is shown. */
  tip: boolean;
  buttons: PopupButton[];
}

const FORM = 'uiPanicReward';
const CELLS_PER_ROW = 5;
/** Distances between the centers of neighboring cells. */
const SPACE_X = 150;
const SPACE_Y = 160;
/**
 * Id of a skin that changes how the player's pungs and kongs are announced. The popup explains when this effect is
 * shown.
 */
const EXPLAINED_DRESS = 3_000_002;

export const uiPanicReward = {
  showProp(data: PopupData): void {
    hub.userManager.queuePopups(() => panicPopup(data));
  },
};

export function panicPopup({ props }: PopupData): Popup {
  return popup(FORM, (form) => form.show(viewOf(props)));
}

/** Returns the content of the popup for items from a prize draw, which are shown in random order. */
function viewOf(props: Reward[]): PanicView {
  const dresses = receiveDresses(props);
  const cells = shuffleArray(props).map((reward, index) => {
    const position = placeOf(index, props.length);
    return { ...drawnCell(reward), ...position };
  });

  return {
    cells,
    effect: effectOf(props),
    tip: dresses.at(-1)?.equip_id === EXPLAINED_DRESS,
    buttons: [closeFormButton(FORM, 'cancelBtn'), ...wearButtons(dresses)],
  };
}

function drawnCell(reward: Reward): RewardCell {
  const cell = cellOf(reward, ({ prop_num }) => `x${prop_num}`);
  // The cell of an item that the player already owns says so instead of naming the item.
  if (cell.replacement) return cell;
  return { ...cell, name: dressOf(D.itemList[reward.prop_id])?.dressAlias || cell.name };
}

/**
 * Returns the position of a cell in the popup for drawn items. An incomplete last row begins below the first cell of
 * the row above.
 */
export function placeOf(index: number, count: number): { x: number; y: number } {
  const column = index % CELLS_PER_ROW;
  const row = Math.floor(index / CELLS_PER_ROW);
  const lastColumn = Math.min(count, CELLS_PER_ROW) - 1;
  const lastRow = Math.ceil(count / CELLS_PER_ROW) - 1;
  return { x: (column - lastColumn / 2) * SPACE_X, y: (lastRow / 2 - row) * SPACE_Y };
}
