import { currencyOfType } from '../../../../core/config/currencies.ts';
import { jumpNumberAction } from '../../../../core/tools/moves.ts';
import { ActivityAction } from '../../../../core/wire/hall/activities.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Stop } from '../../../../engine/clock.ts';
import { countDown } from '../../../../engine/countDown.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { NO_SOUND, UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { bubble } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE, parseActivityData } from '../../../../ui/rules/activityPage.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { amountText, playBurst, sumGameOf } from './SumGame.ts';
import { showTile, turnableTile, turnOverTile } from './tile.ts';

/** How long the window stays open if the player does nothing, in seconds. */
const IDLE_TIMEOUT = 15;

const WIN_SOUND = 'ui_act://static/hailao/audio/touch_center';
const MISS_SOUND = 'ui_act://static/hailao/audio/not_touch_center';
registerSounds({ [WIN_SOUND]: 'ui-reward', [MISS_SOUND]: 'ui-card-flip' });

export interface HaiLaoData {
  /** The values of the tiles that the player can turn over; 0 for one that is face down. */
  pai_val: number[];
  /** The score of each tile; above 0 for the winning one. */
  pai_score: number[];
  /** The number of free turns, of turns taken, and of extra turns that can be earned. */
  all_times: number;
  use_times: number;
  extra_tm: number;
  /** The amount that the player has won in this game. */
  gold_num: number;
  /** The `ruletype` of the won currency. */
  currency: number;
  /** 1 if the player has to watch an advertisement to collect the won amount. */
  view_ad: number;
  /** The price for collecting the won amount, in diamonds, if it doesn't cost an advertisement. */
  recv_cost: number;
  /** When the game ends, in seconds. The activity's button counts down to it. */
  goods_time?: number;
}

const costsAdvert = ({ view_ad }: HaiLaoData): boolean => view_ad === 1;

const tileLayout = turnableTile(104);

const page = group(
  { size: PAGE_SIZE },
  {
    'turns@RichText': rich('', { at: [0, 200], fontSize: 28 }),
    'time@Label': text('', { at: [390, 210], fontSize: 28, weight: 900, color: INK.warning }),
    'tiles@': autoLayout({ at: [0, 70], layout: { spacingX: 22, room: 860 } }, {}),
    'effects@': group({ at: [0, -84] }, {}),
    'total@Layout': autoLayout(
      { at: [0, -84], layout: { spacingX: 12 } },
      {
        words: text('恭喜赢得', { fontSize: 28, weight: 700 }),
        'icon@Sprite': image(null, { size: [64, 64] }),
        'amount@Label': text('', { fontSize: 46, weight: 900, color: INK.warning }),
      },
    ),
    buttons: autoLayout(
      { at: [0, -186], layout: { spacingX: 30 } },
      {
        'btn_ad@': btn('领取奖励', { size: [250, 84], sub: '看广告' }),
        'btn_diamond@': btn('领取奖励', { size: [250, 84], sub: ' ' }),
        'btn_again@': btn('再翻一次', { size: [250, 84], color: 'jade', sub: '看广告' }),
      },
    ),
    'hint@': group(
      { at: [0, -150] },
      {
        cat: image('art://cat-pointing', { at: [-170, 0], size: [152, 160] }),
        words: bubble('翻到大奖牌，金币抱回家！', { at: [90, 10], size: [370, 76] }),
      },
    ),
    'btn_rule@': ruleBtn({ at: [396, -208] }),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActHaiLao: uiActHaiLao;
  }
}

/** A game in which the player turns over face-down tiles. It ends with the first winning tile. */
@activityWindow('hall_turntiles://uiActHaiLao', { title: '海捞', hostedAt: 'ui_act://uiActHaiLao' }, page)
export class uiActHaiLao extends sumGameOf(page) {
  declare currDetailData: HaiLaoData;
  protected override readonly defaultDetails: Partial<HaiLaoData> = {
    all_times: 0,
    use_times: 0,
    extra_tm: 0,
    gold_num: 0,
    currency: 0,
  };
  protected override readonly givesFreeCoins = true;
  private isWatching = false;
  /** Stops the countdown after which the window closes. */
  private stopCountdown: Stop = () => {};
  private shownAmount = 0;

  override init(node: Node): void {
    super.init(node);
    for (const button of [this.btn_ad, this.btn_diamond]) {
      UIEventListener.Get(button).Click(() => this.collectSum());
    }
    UIEventListener.Get(this.btn_again).Click(() => this.earnTurn());
  }

  override reload(parms: ActivityParms): void {
    this.isWatching = false;
    this.shownAmount = 0;
    super.reload(parms);
  }

  protected override get turnsTaken(): number {
    return this.currDetailData.use_times;
  }

  protected override draw(data: HaiLaoData): void {
    super.draw(data);
    const { pai_val: tileValues, pai_score: scores, gold_num: wonAmount } = data;
    const hasWon = wonAmount > 0;
    repeat(this.tiles, tileLayout, tileValues, (node, value, index) => {
      showTile(node, value, value ? tileLook(scores[index]) : 'back');
      // No click sound, because turning over a tile has a sound of its own.
      UIEventListener.Get(node).Click(() => this.turnTile(index), NO_SOUND);
    });

    this.drawTurns(data);
    this.drawTotal(data);

    const hasFreeTurn = !hasWon && data.use_times < data.all_times;
    this.setRedDotCount(hasFreeTurn ? 1 : 0);

    // Two buttons that collect the won amount: one for an advertisement, and one for diamonds or for free.
    this.btn_ad.active = hasWon && costsAdvert(data);
    this.btn_diamond.active = hasWon && !costsAdvert(data);
    setSubtitle(this.btn_diamond, data.recv_cost ? `${data.recv_cost}钻石` : '');

    this.startIdleCountdown(hasWon);
  }

  /** Shows how many turns are left. If there are none, offers an advertisement for another one. */
  private drawTurns(data: HaiLaoData): void {
    const { turnsLeft } = this;
    const highlight = (words: string) => `<size=36><color=${INK.warning}>${words}</color></size>`;
    this.turns.text = turnsLeft
      ? `您有${highlight(`${turnsLeft}次`)}翻牌机会，本次翻牌${highlight('免费')}`
      : '你的海捞机次数已用完';

    const { all_times: freeTurns, extra_tm: earnableTurns, use_times: takenTurns } = data;
    const canEarnTurn = takenTurns < freeTurns + earnableTurns;

    // A win ends the game, so there is nothing left to turn over.
    const isOver = data.gold_num > 0;
    this.turns.node.active = !isOver;
    this.btn_again.active = !isOver && !turnsLeft && canEarnTurn;
    this.hint.active = !isOver && turnsLeft > 0;
  }

  private drawTotal({ gold_num: amount, currency }: HaiLaoData): void {
    const isNew = this.shownAmount !== amount;
    this.shownAmount = amount;
    this.total.node.active = amount > 0;
    if (!amount || !isNew) return;

    this.icon.picture = pictureAt(currencyOfType(currency).icon);
    playBurst(this.effects, currency);
    hub.AudioHelper.Self?.playClip(AudioName.eff_add_score);
    jumpNumberAction(1.2, 0, amount, (value) => {
      if (this.shownAmount === amount) this.amount.text = amountText({ amount: Math.floor(value), currency });
    });
  }

  /**
   * Starts the countdown after which the window closes, unless the game is a page of another window or something has
   * been won.
   */
  private startIdleCountdown(isWon: boolean): void {
    this.stopCountdown();

    const closesWhenIdle = !isWon && !this.isHosted;
    this.time.node.active = closesWhenIdle;
    if (!closesWhenIdle) return;

    const showSeconds = (left: number) => {
      this.time.text = `${left}S`;
    };

    const isPaused = () => this.isBusy || this.isWatching || hub.uiManager.getUIVisible(this.ruleForm);
    this.stopCountdown = countDown(this, IDLE_TIMEOUT, showSeconds, () => this.leave(), isPaused);
  }

  // ---- turning over tiles

  private get turnsLeft(): number {
    const freeTurns = this.currDetailData.all_times - this.turnsTaken;
    return Math.max(freeTurns, this.hasExtraTurn ? 1 : 0);
  }

  private turnTile(index: number): void {
    const { pai_val: tileValues, gold_num } = this.currDetailData;
    const isTurned = !!tileValues[index];
    const hasWon = gold_num > 0;
    if (hasWon || isTurned || !this.turnsLeft) return;

    void this.makeMove({
      send: () => this.sendTurn(index),
      showResult: async ({ act_data = '' }) => {
        const { pai_val: newValues = [], pai_score: scores = [] } = parseActivityData<HaiLaoData>({ act_data });
        const turnedTile = newValues[index];
        if (turnedTile) await this.showTurned(index, turnedTile, scores[index]);
      },
    });
  }

  /**
   * Asks the server to turn over a tile. The response doesn't say which tile it is, so the details are fetched
   * afterwards.
   */
  private async sendTurn(index: number) {
    const reply = await this.sendAction(ActivityAction.TURN_HAUL, { index });
    if (!reply) return null;
    const detail = await hub.activityService.getActiveDetail(this.parms.act_id);
    return { ...reply, act_data: detail?.act_data };
  }

  private async showTurned(index: number, value: number, score = 0): Promise<void> {
    const node = this.tiles.children[index]!;
    const isWinning = score > 0;
    hub.AudioHelper.Self?.playClip(isWinning ? WIN_SOUND : MISS_SOUND);
    await turnOverTile(node, value, tileLook(score));
    if (!isWinning) return;

    // Scales only what is inside the node. Otherwise the row would move the other tiles to make room for it.
    const { tile } = fieldsOf(node, tileLayout);
    await tween(tile).to(0.12, { scale: 1.18 }).to(0.16, { scale: 1 }, { ease: 'backOut' }).ended();
  }

  /** Gives the player an extra turn for watching an advertisement. */
  private earnTurn(): void {
    if (this.isBusy) return;

    const onEarned = () => {
      this.isWatching = false;
      this.addExtraTurn();
      hub.UiToast.showToast('已获得额外机会');
      if (this.isRunning) this.draw(this.currDetailData);
    };
    const onMissed = () => {
      this.isWatching = false;
    };

    // Pauses the countdown after which the window closes.
    this.isWatching = true;
    this.watchAdvert(AdSceneType.ad_32, onEarned, onMissed);
  }

  private collectSum(): void {
    const data = this.currDetailData;
    const isPaidByAdvert = costsAdvert(data);
    this.collect({
      amount: data.gold_num,
      currency: data.currency,
      advert: isPaidByAdvert ? AdSceneType.ad_32 : 0,
      diamonds: isPaidByAdvert ? 0 : data.recv_cost,
    });
  }
}

const tileLook = (score = 0) => (score > 0 ? 'hit' : 'plain');
