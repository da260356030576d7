import { currencyOfItem, displayedAmount } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { tableClientOrNull } from '../../core/state/openTable.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { Particles } from '../../engine/animation/Particles.ts';
import { clock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, type Tween, tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { COINS } from '../../services/player/items.ts';
import { showItemIcon } from '../../services/player/showItemIcon.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, heading, image, leftAligned, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { rowCard, tray } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { EndData } from './MaipaiLogic.ts';
import { maipaimjClient } from './maipaimjClient.ts';
import { formatRewardTxt } from './rows.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uimaipaimjDiss: uimaipaimjDiss;
  }
}

const layout = dialog(
  { size: [720, 520], title: '牌局结算', staysOpen: true },
  {
    'win_node@': group(
      { size: [680, 400] },
      {
        word: image('art://word-win', { at: [0, 126], size: [164, 69] }),
        'content@': autoLayout(
          { at: [0, 10], size: [620, 150], layout: { kind: 'grid', spacingX: 12, spacingY: 6 } },
          {},
        ),
        floor: tray(
          { at: [0, -108], size: [620, 74] },
          {
            name: heading('获得奖励', { at: [-280, 0], anchor: [0, 0.5] }),
            'burst@': group({ at: [-130, 0] }, {}),
            'icon@Sprite': image('art://item-coin-pile', { at: [-130, 0], size: [58, 58] }),
            'label_reward@Label': text('0', {
              at: [-92, 0],
              // Leaves room on the right for the player's share of the reward pool.
              ...leftAligned(206, 54),
              fontSize: 38,
              weight: 900,
              color: INK.warning,
            }),
          },
        ),
        'extraRewardInfo@': group(
          { at: [214, -108], size: [180, 60] },
          {
            name: text('瓜分奖池', { at: [0, 14], fontSize: 20, weight: 700 }),
            'label_extraGold@Label': text('0', {
              at: [0, -14],
              size: [180, 32],
              fit: 'shrink',
              fontSize: 26,
              weight: 900,
              color: INK.warning,
            }),
          },
        ),
      },
    ),
    'lose_node@': group(
      { size: [680, 400] },
      {
        'lose_spine@': image('art://cat-sad', { at: [0, 40], size: [220, 220] }),
        words: text('牌已买完，没有胡牌，再接再厉！', { at: [0, -106], fontSize: 28, weight: 700 }),
      },
    ),
    'btn_close@': closeOnTap(btn('确定', { at: [0, -200], size: [220, 72] })),
  },
);

const patternRow = rowCard(
  { size: [300, 46] },
  {
    'name@Label': text('', { at: [-130, 0], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
    'times@Label': text('', { at: [130, 0], anchor: [1, 0.5], fontSize: 24, weight: 900, color: INK.warning }),
  },
);

/** How long an amount counts up, in seconds. */
const COUNT_TIME = 1.1;
/** How long after the window opens the reward effect plays and the close button appears, in seconds. */
const [EFFECT_DELAY, CLOSE_DELAY] = [1, 4];
/** Times for showing the player's share of the reward pool, in seconds. Shares up to 10 count up faster. */
const SHARE_TIMING = { countDelay: 0.5, smallCountTime: 0.2, effectDelay: 0.3, shownTime: 2 } as const;

/** Shows the result of a buy-tiles game. */
@window('ui_maipaimj://uimaipaimjDiss', layout)
export class uimaipaimjDiss extends formOf(layout) {
  private countTweens: Tween[] = [];

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.withSharedCooldown(this.btn_close).Click(() => this.closeDiss(), AudioName.btnclose);
  }

  override reload(isWon: boolean, rewards: Prop[] = [], end?: EndData): void {
    // Stops what is still running from the previous result.
    this.unscheduleAll();
    for (const countTween of this.countTweens.splice(0)) countTween.stop();

    this.win_node.active = isWon;
    this.lose_node.active = !isWon;
    this.extraRewardInfo.active = false;
    this.btn_close.active = false;

    const isCurrent = this.trackOpening();
    // Uses the clock instead of frames, so that slow rendering can't keep the player in this window.
    clock.after(1000 * CLOSE_DELAY, () => {
      if (isCurrent()) this.btn_close.active = true;
    });

    if (isWon) this.showWin(rewards, end!);
    else this.showLoss();
  }

  private showWin([reward = { prop_id: COINS, prop_num: 0 }, poolShare]: Prop[], end: EndData): void {
    this.showPatterns(end);
    void showItemIcon(this.icon, reward.prop_id);
    this.countUp(this.label_reward, reward);
    this.scheduleOnce(() => playRewardEffect(this.burst, reward), EFFECT_DELAY);
    if (poolShare) void this.showPoolShare(poolShare);

    // The balance rises as soon as the player has seen all amounts.
    const countEnd = poolShare ? SHARE_TIMING.countDelay + COUNT_TIME : COUNT_TIME;
    this.scheduleOnce(() => hub.uiManager.get_loaded_ui('uimaipaimjMain')?.setMoneyFrozen(false), countEnd);
  }

  /** Lists the patterns of the winning hand with their multipliers, and the bonus for consecutive wins. */
  private showPatterns({ huTypeTab, lianxuTimes }: EndData): void {
    this.content.removeChildren();

    for (const type of huTypeTab) {
      const pattern = D.gameHu[type];
      this.addPatternRow(pattern?.huDesc ?? '', pattern?.huType ?? 0);
    }

    if (lianxuTimes > 0) this.addPatternRow('连续胡牌', lianxuTimes);
  }

  private addPatternRow(name: string, multiplier: number): void {
    const row = buildNode(patternRow, name, this.content);
    const { name: nameLabel, times } = fieldsOf(row, patternRow);
    nameLabel.text = name;
    times.text = `${multiplier}倍`;
  }

  /** Counts from 0 up to the amount. A small amount counts up in less than the usual time, and without a sound. */
  private countUp(label: Label, { prop_id, prop_num }: Prop, seconds = COUNT_TIME): void {
    const amount = displayedAmount(Number(prop_num), currencyOfItem(prop_id));

    const hasSound = seconds === COUNT_TIME;
    label.text = '0';
    if (hasSound) hub.AudioHelper.Self?.playClip(AudioName.eff_add_score);

    const showAmount = (value: number) => {
      label.text = formatRewardTxt(value);
    };
    const countTween = dovTools.jumpNumberAction(seconds, 0, amount, showAmount);
    this.countTweens.push(countTween);
  }

  /** Shows the player's share of the reward pool for a moment. */
  private async showPoolShare(share: Prop): Promise<void> {
    const shareNode = this.extraRewardInfo;
    const countTime = Number(share.prop_num) > 10 ? COUNT_TIME : SHARE_TIMING.smallCountTime;

    this.label_extraGold.text = '0';
    shareNode.active = true;
    stopTweens(shareNode);
    shareNode.setScale(0);
    tween(shareNode).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();

    await this.wait(SHARE_TIMING.countDelay);
    this.countUp(this.label_extraGold, share, countTime);

    await this.wait(countTime + SHARE_TIMING.effectDelay);
    playRewardEffect(shareNode, share);

    await this.wait(SHARE_TIMING.shownTime);
    tween(shareNode).to(0.25, { scale: 0 }, { ease: 'backIn' }).start();
  }

  private showLoss(): void {
    const { lose_spine: cat } = this;
    stopTweens(cat);
    cat.setScale(0.6);
    tween(cat).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
  }

  closeDiss(): void {
    this.hide();
    void tableClientOrNull(maipaimjClient)?.enterMaipaiGame(true);
  }
}

/** Plays the reward effect. The server may send only an amount, which then means coins. */
function playRewardEffect(node: Node, { prop_id = COINS }: Prop): void {
  hub.AudioHelper.Self?.playClip(AudioName.reward);
  if (prop_id === COINS) node.ensureComponent(Particles).play('coins');
}
