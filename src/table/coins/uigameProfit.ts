import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, rich, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { progress } from '../../ui/kit/elements/inputs.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { card, rowCard } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { expRangeOf, type HandProfit, levelBarFills } from './profit.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameProfit: uigameProfit;
  }
}

const WIDTH = 820;
const MAX_ROWS = 10;
/** Seconds in which the experience bar fills up to the next level, or to the player's experience. */
const BAR_FILL_TIME = 0.6;
/** Time between two rows that leave the list, and how long the last one is waited for, in seconds. */
const [ROW_DELAY, LAST_ROW_TIME] = [0.1, 0.8];
/** Minimum height above the player's box from which rewards fly into it, near the lower edge of the list. */
const LIST_EDGE = 80;

const recordRow = rowCard(
  { size: [WIDTH, 66] },
  {
    'loseWin@Sprite': image(null, { at: [-354, 0], size: [90, 46] }),
    'gameName@Label': text('', { at: [-210, 12], size: [170, 26], fontSize: 22, weight: 700, fit: 'shrink' }),
    'roomName@Label': text('', { at: [-210, -15], size: [170, 24], fontSize: 20, color: INK.second, fit: 'shrink' }),
    'time@Label': text('', { at: [0, 0], fontSize: 20, color: INK.second }),
    icon: image('art://item-exp-star', { at: [164, 0], size: [38, 38] }),
    'score@Label': text('', { at: [190, 0], anchor: [0, 0.5], fontSize: 26, weight: 900, color: '#E0701A' }),
    'prop@': group(
      { at: [316, 0] },
      {
        'propIcon@Sprite': image(null, { size: [44, 44] }),
        'number@Label': text('', { at: [28, 0], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
      },
    ),
  },
);

const layout = dialog(
  { size: [920, 640], title: '本次收获' },
  {
    'topBg@': card(
      { at: [0, 186], size: [WIDTH, 92] },
      {
        star: image('art://item-exp-star', { at: [-360, 0], size: [66, 66] }),
        'label_level@Label': text('', { at: [-312, 0], anchor: [0, 0.5], fontSize: 34, weight: 900 }),
        'progress@ProgressBar': progress({ at: [90, -14], size: [580, 24] }),
        'nowlevel@RichText': rich('', { at: [90, 18], fontSize: 22 }),
      },
    ),
    'ScrollView_recordlist@ScrollView': scroll({ at: [0, -30], size: [WIDTH, 316], flow: 8 }, {}),
    'btn_sure@': closeOnTap(btn('收下', { at: [0, -248], size: [220, 72] })),
    'propPack@': group(
      { at: [372, -246] },
      {
        'propPackLight@': image('art://light-glow', { size: [190, 190], opacity: 0 }),
        box: image('art://item-box-open', { size: [96, 96] }),
        'flying@': group({}, {}),
      },
    ),
  },
);

/** Label above the experience bar with the experience that the player has gained in a hand. */
const gainLabel = (words: string) =>
  text(words, { at: [340, 20], scale: 1.1, fontSize: 28, weight: 900, color: '#E0701A' });

const expText = (gained: number, need: number) =>
  `<color=${INK.second}>经验值：</color><color=#E0701A>${gained}</color><color=${INK.second}>/${need}</color>`;

/** Sums up the experience and items that the player has gained since sitting down, then leads back to the hall. */
@window('ui_game_base://uigameProfit', layout)
export class uigameProfit extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_sure).Click(() => void this.collectAll());
  }

  override reload(): void {
    const {
      gold_profit_initLevel: startLevel,
      gold_profit_initExp: startExp,
      gold_profit_recordList: hands,
    } = globalData;

    stopTweens(this.propPackLight);
    this.propPackLight.opacity = 0;
    this.flying.removeChildren();
    this.btn_sure.active = true;

    // The level is -1 if the player hasn't finished a hand since sitting down.
    const hasLevel = startLevel >= 0;
    this.topBg.active = hasLevel;
    this.showLevel(startLevel);
    this.setProgress(startExp, startLevel);

    const newestHands = hands.slice(-MAX_ROWS).reverse();
    this.showRecords(newestHands);
  }

  private showRecords(hands: readonly HandProfit[]): void {
    const content = this.ScrollView_recordlist.content!;
    content.removeChildren();
    for (const hand of hands) showRecord(buildNode(recordRow, 'record', content), hand);
    this.ScrollView_recordlist.scrollToTop();
  }

  // ---- the level

  private showLevel(level: number): void {
    this.label_level.text = `${level}级`;
  }

  /** Shows how far the player has come on this level. `exp` is their total experience. */
  setProgress(exp: number, level: number): void {
    const range = expRangeOf(level);
    this.progress.progress = range ? (exp - range.base) / range.need : 1;
    this.nowlevel.text = range ? expText(exp - range.base, range.need) : `<color=${INK.second}>满级</color>`;
  }

  /** Fills the experience bar up to `exp`, starting again for each level that the player passes. */
  private async fillBarTo(exp: number, startLevel: number): Promise<void> {
    let level = startLevel;
    for (const endFraction of levelBarFills(exp, startLevel)) {
      await this.fillBar(level, endFraction);

      const isLevelCompleted = endFraction === 1;
      if (isLevelCompleted) {
        level++;
        this.celebrateLevel(level);
      }
    }
  }

  /** Fills the bar of this level up to a fraction of its length, while the number above the bar counts up. */
  private fillBar(level: number, endFraction: number): Promise<void> {
    const { base, need } = expRangeOf(level)!;
    const showFraction = (fraction: number) => this.setProgress(base + Math.floor(need * fraction), level);
    return tween(this.topBg).count(BAR_FILL_TIME, this.progress.progress, endFraction, showFraction).ended();
  }

  private celebrateLevel(level: number): void {
    this.showLevel(level);
    this.progress.progress = 0;
    hub.AudioHelper.Self?.playClip(AudioName.viplevelup);
    tween(this.label_level.node).to(0.12, { scale: 1.5 }).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
  }

  // ---- leaving

  /** Lets the rewards in the list fly into the player's box, then leaves the table. */
  private async collectAll(): Promise<void> {
    const { gold_profit_initLevel: startLevel, gold_profit_nowExp: exp, gold_profit_nowLevel: level } = globalData;
    this.btn_sure.active = false;
    this.ScrollView_recordlist.scrollToTop(0.1);

    const hasLevel = startLevel >= 0;
    const barFilled = hasLevel && this.fillBarTo(exp, startLevel).then(() => this.setProgress(exp, level));

    // Meanwhile, the rows leave the list one after another.
    const rows = this.ScrollView_recordlist.content!.children;
    for (const [index, row] of rows.entries()) this.scheduleOnce(() => this.collectRow(row), ROW_DELAY * index);
    const collectingSeconds = rows.length > 0 ? ROW_DELAY * rows.length + LAST_ROW_TIME : 0;

    // After only a few hands, it takes longer to show that the player has reached a new level.
    await Promise.all([this.wait(collectingSeconds), barFilled]);

    globalData.clearProfitData();
    this.hide();
    eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  }

  /**
   * Slides a finished hand's row out of the list. The experience gained in that hand appears above the experience bar,
   * and the item won in it flies into the player's box.
   */
  private collectRow(row: Node): void {
    const { prop, score } = fieldsOf(row, recordRow);
    const gain = buildNode(gainLabel(score.text), 'gain', this.topBg);

    tween(gain)
      .to(0.3, { scale: 0.9 })
      .call(() => gain.destroy())
      .start();

    if (prop.active) this.collectReward(prop);
    tween(row).by(0.2, { x: 500 }).to(0, { opacity: 0 }).start();
  }

  /** Lets a copy of the reward fly into the box, in front of everything else. */
  private collectReward(reward: Node): void {
    const flyingReward = reward.copy();
    const { x, y } = this.flying.toLocal(reward.worldPosition);

    // Rewards from rows below the edge of the list start at the edge.
    this.flying.add(flyingReward).setPosition(x, Math.max(y, LIST_EDGE));
    reward.active = false;
    tween(flyingReward)
      .to(0.3, { x: 0, y: 0, scale: 0.6 }, { ease: 'quadIn' })
      .call(() => flyingReward.destroy())
      .start();
    tween(this.propPackLight).to(0.5, { opacity: 255 }).to(0.5, { opacity: 0 }).start();
  }
}

function showRecord(node: Node, hand: HandProfit): void {
  const row = fieldsOf(node, recordRow);
  row.loseWin.picture = pictureAt(`art://word-${hand.isWin ? 'win' : 'lose'}`);
  row.gameName.text = hand.gameName;
  row.roomName.text = hand.roomName;
  row.time.text = hand.time;
  row.score.text = `+${hand.exp}`;
  row.prop.active = hand.prop_count > 0;
  row.number.text = `x${hand.prop_count}`;
  void hub.util_ui.setStatic(row.propIcon, { url: hand.prop_icon }, null);
}
