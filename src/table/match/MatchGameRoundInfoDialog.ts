import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { prizeWheel } from '../../hall/widgets/prizeWheel.ts';
import { hub } from '../../hub.ts';
import { showDeskWait } from '../../services/match/flow.ts';
import { getMyMatchName, getTurnInfo } from '../../services/match/instance.ts';
import { MatchNotice } from '../../services/match/MatchNotice.ts';
import { turnText } from '../../services/match/turnTexts.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { drawBox, horizontalGradient, withAlpha } from '../../ui/kit/brush.ts';
import { dim, group, image, rich, screen, text, title } from '../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { skin } from '../../ui/kit/skin.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    MatchGameRoundInfoDialog: MatchGameRoundInfoDialog;
  }
}

const TICK_SOUND = 'ui_act://static/rouletteroll';

/**
 * Push message about the prize wheel of a tournament. It contains the ids of two rows in `rewardConfig`: the one that
 * lists all prizes on the wheel, and the prize that was won.
 */
interface WheelPush {
  turn_table_reward_id: number;
  reward_id: number;
}

interface DialogOptions {
  /** Which notice about the tournament to show, as a value of `MatchNotice`. */
  type: number;
  /** How long the notice about the tournament is shown, in seconds. */
  delay?: number;
  msg?: WheelPush;
}

interface Notice {
  heading: string;
  words: string;
}

const NOTICE_TIME = 2;
/**
 * Maximum age of the tournament's state in the notice about a round, in seconds. The state is fetched when the round
 * begins. On a slow connection, a new response might only arrive after the deal, when the notice has to close.
 */
const MAX_STATE_AGE = 10;
const SECTOR_COUNT = 5;
const TILE_COUNT = 5;
/** How long a tile on the waiting screen takes to hop. The next tile hops after it. */
const HOP_SECONDS = 0.4;

/** Functions that load the text of a tournament's notices, by `MatchNotice`. They return null if there is no text. */
const noticeLoaders: Record<number, (() => Promise<Notice | null>) | undefined> = {
  [MatchNotice.START]: async () => ({ heading: '比赛即将开始', words: getMyMatchName() }),
  [MatchNotice.END]: async () => ({ heading: '比赛结束', words: '正在统计最终排名' }),
  [MatchNotice.ROUND]: loadRoundNotice,
  [MatchNotice.FINAL]: async () => ({ heading: '决赛', words: `冠军决胜  1/${getTurnInfo()?.target1 ?? 1}局` }),
};

/** Returns the notice with the rules of the tournament's current round. */
async function loadRoundNotice(): Promise<Notice | null> {
  const match = (await hub.matchService.getMatchExampleInfoByMatchID(globalData.matchID, MAX_STATE_AGE))?.match;
  const round = match?.TurnConf[match.cur_turn - 1];
  const content = round && turnText(round);
  return content ? { heading: content.title, words: content.rule } : null;
}

/** A dark strip with golden edges that fades out on both sides. */
const noticeStrip = () =>
  skin('match/strip', () => ({
    width: 1280,
    height: 190,
    paint: (canvas, width, height) => {
      const [dark, clearDark] = [withAlpha('#3A0A18', 0.9), withAlpha('#3A0A18', 0)];
      const clearGold = withAlpha(GOLD[2], 0);
      const background = horizontalGradient([0, clearDark], [0.25, dark], [0.75, dark], [1, clearDark]);
      const gold = horizontalGradient([0, clearGold], [0.5, GOLD[1]], [1, clearGold]);
      drawBox(canvas, 0, 0, width, height, 0, background);
      for (const y of [0, height - 3]) drawBox(canvas, 0, y, width, 3, 0, gold);
    },
  }));

const layout = screen({
  'notice@': group(
    { at: [0, 40] },
    {
      rays: image('art://light-rays', { at: [0, 130], size: [420, 420], opacity: 150 }),
      strip: image(noticeStrip(), { size: [1280, 190] }),
      trophy: image('art://game-trophy', { at: [0, 148], size: [200, 170] }),
      'heading@Label': title('', { at: [0, 22], fontSize: 66, spacing: 8 }),
      'words@RichText': rich('', { at: [0, -50], fontSize: 30, weight: 700, color: INK.cream }),
    },
  ),
  'node6@': darkPanel(
    { at: [0, -20], size: [470, 190], radius: 24 },
    {
      'Layout@': numberedKids(TILE_COUNT, () => image(`${FLAT_TILES}/bg_bk`, { size: [48, 66] }), {
        at: [(1 - TILE_COUNT) * 32, 24],
        step: [64, 0],
      }),
      words: text('正在安排对手...', { at: [0, -58], fontSize: 26, weight: 700, color: INK.cream }),
    },
  ),
  'node7@': screen({
    ground: dim(0.9),
    caption: title('幸运转盘', { at: [0, 310], fontSize: 46 }),
    'wheel@PrizeWheel': prizeWheel({ at: [0, -30], sectors: SECTOR_COUNT, side: 560, tick: TICK_SOUND }),
  }),
});

/** Shows announcements during a tournament, and the prize wheel for players who advance to the next round. */
@window('table_match://MatchGameRoundInfoDialog', layout)
export class MatchGameRoundInfoDialog extends formOf(layout) {
  /** Ignores requests for the waiting screen while the prize wheel spins. The screen appears when the wheel stops. */
  override show(...args: Parameters<this['reload']>): void {
    const [{ type }] = args;
    const isWheelSpinning = this.node7.activeInTree;
    if (type !== MatchNotice.WAITING || !isWheelSpinning) super.show(...args);
  }

  override reload({ type, delay, msg }: DialogOptions): void {
    this.unscheduleAll();
    for (const part of [this.notice, this.node6, this.node7]) part.active = false;
    if (type === MatchNotice.WAITING) this.showWait();
    else if (type === MatchNotice.WHEEL && msg) void this.showWheel(msg);
    else void this.showNotice(type, delay || NOTICE_TIME);
  }

  /** Shows an announcement about the tournament for some seconds, such as the rules of a round. `type` selects it. */
  private async showNotice(type: number, seconds: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const content = await noticeLoaders[type]?.();
    if (!isCurrent()) return;
    if (!content) {
      this.hide();
      return;
    }

    this.heading.text = content.heading;
    this.words.text = content.words;

    const { notice } = this;
    stopTweens(notice);
    notice.setScale(0.6);
    notice.active = true;
    notice.opacity = 0;
    tween(notice).to(0.3, { scale: 1, opacity: 255 }, { ease: 'backOut' }).start();

    // Uses `sleep` because the window's own timer runs late on slow devices. The hand already begins behind the notice,
    // so the notice must close in time.
    await sleep(seconds * 1000);
    if (!isCurrent()) return;

    this.hide();
    // The tournament's start is announced some time before its first round begins.
    if (type === MatchNotice.START) showDeskWait();
  }

  /** Shows the waiting screen, on which tiles hop one after the other until the player's next table is ready. */
  private showWait(): void {
    this.node6.active = true;

    const tiles = this.Layout.children;
    for (const [index, tile] of tiles.entries()) {
      const secondsBefore = HOP_SECONDS * index;
      const secondsAfter = HOP_SECONDS * (tiles.length - index);

      stopTweens(tile);
      tile.y = 0;
      tween(tile)
        .delay(secondsBefore)
        .to(HOP_SECONDS / 2, { y: 14 })
        .to(HOP_SECONDS / 2, { y: 0 })
        .delay(secondsAfter)
        .forever()
        .start();
    }
  }

  /**
   * Spins the prize wheel until it stops at the won prize. Afterwards, the window closes or shows the waiting screen.
   */
  private async showWheel({ turn_table_reward_id: wheelId, reward_id: wonPrizeId }: WheelPush): Promise<void> {
    const prizeIds = D.rewardConfig[wheelId]?.prop_ids ?? [];
    const wonIndex = prizeIds.indexOf(wonPrizeId);
    // If the won prize isn't on the wheel, the wheel can't stop at it, so the wheel isn't shown. The player receives
    // the prize by mail in any case.
    if (wonIndex < 0) {
      this.showWait();
      return;
    }

    const isCurrent = this.trackOpening();
    this.node7.active = true;

    const prizes = prizeIds.map((id) => D.rewardConfig[id]);
    this.wheel.show(prizes.map((row) => ({ name: row?.reward_name ?? '', icon: row?.reward_icon ?? '' })));
    await this.wheel.spin(wonIndex);
    if (!isCurrent()) return;
    this.node7.active = false;

    // The window that waits for the next round is already open behind this one, and is about to announce that the
    // player advances.
    if (hub.uiManager.getUIVisible('MatchGameWaitingDialog')) this.hide();
    else (this as MatchGameRoundInfoDialog).show({ type: MatchNotice.WAITING });
  }

  override onPlayHideEnd(): void {
    for (const tile of this.Layout.children) stopTweens(tile);
  }
}
