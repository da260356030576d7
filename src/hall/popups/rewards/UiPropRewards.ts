import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { hub } from '../../../hub.ts';
import { PopType, type RewardView } from '../../../services/player/rewards/UiPropRewards.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, screen } from '../../../ui/kit/elements/basic.ts';
import { arrangeInRows, showCells } from './RewardItem.ts';
import { rewardBackdrop } from './rewardBackdrop.ts';
import { note, REPLACED, rewardParts, showRewardScreen } from './rewardScreen.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiPropRewards: UiPropRewards;
  }
}

export const layout = screen({
  ...rewardBackdrop,
  'root@': group({}, { ...rewardParts, 'replacement@': note(REPLACED) }),
});

/** Maximum number of rewards in one row. */
const ROW = 5;
const ROOM = 1220;
/** Sizes and vertical positions for one row of cells, and for two. */
const ONE_ROW = { side: 156, pitch: [204, 0], cells: -44, buttons: -250 } as const;
const TWO_ROWS = { side: 108, pitch: [196, 172], cells: -56, buttons: -285 } as const;

interface Banner {
  show(): void;
}

/** Shows what the player has received. */
@window('hall_player://UiPropRewards', layout)
export class UiPropRewards extends formOf(layout) {
  private view: RewardView | null = null;

  override reload(view: RewardView): void {
    const { cells, effect, buttons, popType, lifetime, banner } = view;
    this.view = view;
    this.unscheduleAll();
    const rows = cells.length > ROW ? 2 : 1;
    const place = rows === 1 ? ONE_ROW : TWO_ROWS;
    const [across] = place.pitch;
    this.reward_content.y = place.cells;
    this.reward_content.setScale(Math.min(1, ROOM / (across * Math.ceil(cells.length / rows))));
    showCells(this.reward_content, arrangeInRows(cells, rows, place.pitch), place.side, across - 12);
    const words = popType === PopType.accountLevelUp ? '恭喜升级' : '';
    showRewardScreen(this, { effect, buttons, rows, words });
    this.btnArr.y = place.buttons;
    this.replacement.active = view.isReplaced;
    if (lifetime) this.scheduleOnce(view.close, lifetime);
    if (banner) hub.miniGame.addBanner({ adUnitId: banner, width: 350, height: 110 });
  }

  /** Replaces the callback of the popup that is open now. */
  setOkCallback(run: () => void): void {
    if (this.view) this.view.okCallback = run;
  }

  @listen_method(EventName.on_banner_loaded)
  on_banner_loaded([banner]: Banner[]): void {
    if (this.node.active) banner?.show();
  }

  override onPlayHideEnd(): void {
    hub.miniGame.hideBanner();
  }
}
