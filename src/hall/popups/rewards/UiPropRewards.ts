import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { app } from '../../../engine/app.ts';
import { hub } from '../../../hub.ts';
import { PopType, type RewardView } from '../../../services/player/rewards/UiPropRewards.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, screen } from '../../../ui/kit/elements/basic.ts';
import { arrangeInRows, showCells } from './RewardItem.ts';
import { rewardBackdrop } from './rewardBackdrop.ts';
import { footnote, REPLACED_TEXT, rewardParts, showRewardScreen } from './rewardScreen.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiPropRewards: UiPropRewards;
  }
}

export const layout = screen({
  ...rewardBackdrop,
  'root@': group({}, { ...rewardParts, 'replacement@': footnote(REPLACED_TEXT) }),
});

/** If there are more rewards than this, they are shown in two rows. */
const MAX_PER_ROW = 5;
const MAX_WIDTH = 1220;
/** Sizes and vertical positions for one row of cells, and for two. */
const ONE_ROW = { cellSize: 156, cellSpacing: [204, 0], cellsY: -44, buttonsY: -250 } as const;
const TWO_ROWS = { cellSize: 108, cellSpacing: [196, 172], cellsY: -56, buttonsY: -285 } as const;
/** Space between the names of two neighboring cells. */
const NAME_GAP = 12;
/** Size of the advertising banner at the bottom of the screen, in screen pixels. */
const BANNER_SIZE = { width: 350, height: 110 } as const;

interface Banner {
  show(): void;
}

/** Shows the rewards that the player has received. */
@window('hall_player://UiPropRewards', layout)
export class UiPropRewards extends formOf(layout) {
  private view: RewardView | null = null;

  override reload(view: RewardView): void {
    const { cells, effect, buttons, popType, lifetime, banner } = view;
    this.view = view;
    this.unscheduleAll();

    const rows = cells.length > MAX_PER_ROW ? 2 : 1;
    this.showCells(cells, rows);

    const titleText = popType === PopType.accountLevelUp ? '恭喜升级' : '';
    showRewardScreen(this, { effect, buttons, rows, words: titleText });
    this.btnArr.y = rows === 1 ? ONE_ROW.buttonsY : TWO_ROWS.buttonsY;
    this.replacement.active = view.isReplaced;

    if (lifetime) this.scheduleOnce(view.close, lifetime);
    if (banner) hub.miniGame.addBanner({ adUnitId: banner, ...BANNER_SIZE });
    this.leaveSpaceBelow(banner ? BANNER_SIZE.height / app.scale : 0);
  }

  /** Scales everything down so that it ends above the banner, which would otherwise cover the buttons. */
  private leaveSpaceBelow(space: number): void {
    this.root.y = space / 2;
    this.root.setScale(1 - space / app.size.height);
  }

  /** Shows the rewards, and scales them down if they would be wider than the screen. */
  private showCells(cells: RewardView['cells'], rows: 1 | 2): void {
    const { cellSize, cellSpacing, cellsY } = rows === 1 ? ONE_ROW : TWO_ROWS;
    const [columnWidth] = cellSpacing;
    const rowWidth = columnWidth * Math.ceil(cells.length / rows);
    this.reward_content.y = cellsY;
    this.reward_content.setScale(Math.min(1, MAX_WIDTH / rowWidth));

    const placedCells = arrangeInRows(cells, rows, cellSpacing);
    showCells(this.reward_content, placedCells, cellSize, columnWidth - NAME_GAP);
  }

  /**
   * Replaces the callback that runs when the current popup closes. Unused so far; for features that only know later
   * what follows the popup.
   */
  setOkCallback(callback: () => void): void {
    if (this.view) this.view.okCallback = callback;
  }

  @listen_method(EventName.on_banner_loaded)
  on_banner_loaded([banner]: Banner[]): void {
    if (this.node.active) banner?.show();
  }

  override onPlayHideEnd(): void {
    hub.miniGame.hideBanner();
  }
}
