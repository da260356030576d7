import { tableData } from '../../core/state/openTable.ts';
import { hub } from '../../hub.ts';
import type { Option } from '../../table/client/offer.ts';
import { BUTTONS, type OperButton, OperPanel } from '../../table/families/operPanel.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { ALL_ASIDE, ASIDE, SHOW } from './buttons.ts';
import { type Kong, plainData } from './plainData.ts';

const ALL_BUTTONS = [BUTTONS.pass, BUTTONS.hu, SHOW, BUTTONS.gang, BUTTONS.peng, BUTTONS.chi, ALL_ASIDE, ASIDE];
/** After the first kong, further ones are less urgent, so their button comes last. */
const BUTTONS_AFTER_KONG = [BUTTONS.pass, BUTTONS.hu, SHOW, BUTTONS.peng, BUTTONS.chi, ALL_ASIDE, ASIDE, BUTTONS.gang];

const getData = () => tableData(plainData);

/** Returns the text that explains why a kong can't be made, or undefined if it can. */
function obstacleTo({ paiArr, zhang }: Kong): string | undefined {
  const isWallTooShort = !!zhang;
  return isWallTooShort ? `剩余牌不够不可再${paiArr.length}杠` : undefined;
}

const BLOCKED_OPACITY = 110;
const OBSTACLE_STYLE = { fontSize: 20, weight: 700, color: INK.cream, outline: '#12071F', outlineWidth: 6 } as const;

/**
 * In this game, a kong can have more than four tiles. Each tile beyond the third is replaced by one from the wall.
 * Kongs for which the wall has too few tiles left are listed next to the possible ones, with the reason why they can't
 * be made.
 */
export class KongPanel extends OperPanel {
  protected override readonly options = { buttons: ALL_BUTTONS };

  override reload(): void {
    this.options.buttons = getData().isFirstGang ? ALL_BUTTONS : BUTTONS_AFTER_KONG;
    super.reload();
  }

  protected override optionsOf(button: OperButton): Option[] {
    const possibleOptions = super.optionsOf(button);
    if (button !== BUTTONS.gang || !possibleOptions.length) return possibleOptions;

    // Lists the possible and the impossible kongs together, in the order of the tiles in the player's hand.
    const data = getData();
    const allKongs: Kong[] = [...possibleOptions, ...data.cannotGang_data];
    const kongsWithValue = allKongs.map((kong) => ({ value: kong.paiArr[0]!.paiVal, kong }));
    return data.sortLikeHand(kongsWithValue).map(({ kong }) => kong);
  }

  /** Opens the list of kongs if there are several. Those that can't be made are dimmed and show the reason. */
  protected override pressButton(options: Option[]): void {
    super.pressButton(options);

    for (const [index, option] of options.entries()) {
      const obstacle = obstacleTo(option);
      const optionNode = this.bgselect.children[index];
      if (!obstacle || !optionNode) continue;

      for (const tileNode of optionNode.children) tileNode.opacity = BLOCKED_OPACITY;
      buildNode(text(obstacle, OBSTACLE_STYLE), 'why', optionNode);
    }
  }

  protected override answerWith(option: Option): void {
    const obstacle = obstacleTo(option);
    if (obstacle) hub.UiToast.showToast(obstacle);
    else super.answerWith(option);
  }
}
