import { MAKE_TEN } from '../../../core/constants/GameScence.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { storage } from '../../../engine/storage.ts';
import { hallBg } from '../../../hall/widgets/HallBgComp.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, image, screen, title } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { COLORS, modeCard, showPrice } from '../../shared/modeCard.ts';
import { pageBar } from '../../shared/pageBar.ts';
import { ELIMINATION_GAME, getLevelConfig, mjxxl_model } from '../levels.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlStart: mjxxlStart;
  }
}

/** Storage key that is set to "true" once the tutorial has been opened. */
export const GUIDE_OPENED_KEY = 'is_finish_new_guide';

const layout = screen({
  'bg@HallBgComp': hallBg,
  shade: dim(0.25),
  logo: title('麻将消消乐', { at: [0, 232], fontSize: 76 }),
  cat: image('art://cat-thinking', { at: [-500, -150], size: [250, 264] }),
  cards: autoLayout(
    { at: [60, -40], layout: { spacingX: 30 } },
    {
      'btn_play_climb@': modeCard({
        name: '摩天塔',
        words: '',
        icon: 'art://game-mahjong',
        colors: COLORS.red,
      }),
      'btn_play_challenge@': modeCard({
        name: '挑战模式',
        words: '竞速 · 积分',
        icon: 'art://game-trophy',
        colors: COLORS.gold,
      }),
      'btn_new_guide@': modeCard({
        name: '新手教学',
        words: '一学就会',
        icon: 'art://cat-pointing',
        colors: COLORS.jade,
      }),
    },
  ),
  ...pageBar,
});

/** Start screen of the tile-matching game, which leads to all of its modes. */
@window('ui_mjxxl://mjxxlStart', layout)
export class mjxxlStart extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_play_climb).Click(() => void this.enterTower());
    UIEventListener.Get(this.btn_play_challenge).Click(() => showForm('mjxxlSelectChallenge'));

    UIEventListener.Get(this.btn_new_guide).Click(() => showForm('mjxxlNewGuide'));
    UIEventListener.Get(this.btn_help).Click(() => showForm('mjxxlImgRule', ELIMINATION_GAME));

    UIEventListener.Get(this.btn_setting).Click(() => showForm('mjxxlSetting'));
    UIEventListener.withSharedCooldown(this.btn_back).Click(() => void hub.scenceManager.enter_thirdGame(MAKE_TEN));
  }

  override reload(): void {
    // After a passed floor, the next one is already known, so show its number and price until the hall has replied.
    this.showFloor();
    void this.loadFloor();
    if (storage.get(GUIDE_OPENED_KEY) !== 'true') showForm('mjxxlNewGuide');
  }

  override renew(): void {
    void this.loadFloor();
  }

  /**
   * Fetches and shows the next floor of the tower. Returns null if the request failed or the window has closed in the
   * meantime.
   */
  private async loadFloor(): Promise<number | null> {
    const isCurrent = this.trackOpening();
    const floor = await mjxxlStrengthManager.get_cur_climbing_level();
    if (floor === null || !isCurrent()) return null;
    this.showFloor();
    return floor;
  }

  /** Shows the number and the price of the next floor, or nothing while it isn't known. */
  private showFloor(): void {
    const { curr_climbing_level: floor } = mjxxlStrengthManager;
    fieldsOf(this.btn_play_climb, modeCard).words.text = floor ? `第${floor}关` : '';

    const price = floor ? (getLevelConfig(mjxxl_model.CLIMB, floor)?.costNum ?? 0) : 0;
    showPrice(this.btn_play_climb, price, INK.cream);
  }

  /** Forgets the floor, which belongs to the previous account. */
  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    mjxxlStrengthManager.curr_climbing_level = 0;
    this.showFloor();
  }

  /** Starts the next floor of the tower. Its price is only known once the floor's number has been fetched. */
  private async enterTower(): Promise<void> {
    const floor = mjxxlStrengthManager.curr_climbing_level || (await this.loadFloor());
    if (floor) mjxxlStrengthManager.enter(mjxxl_model.CLIMB, this);
  }
}
