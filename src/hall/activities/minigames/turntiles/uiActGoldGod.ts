import { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { jumpNumberAction } from '../../../../core/tools/moves.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { ActivityAction } from '../../../../core/wire/hall/activities.ts';
import { Particles, registerParticles } from '../../../../engine/animation/Particles.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/adverts/AdSceneType.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, heading, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { tray } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { type GoldGodData, sortHand, type TurnResult, tileFace, tileLook } from './goldGod.ts';
import { amountText, currencyIcon, sumGameOf } from './SumGame.ts';
import { markTile, showTile, turnableTile, turnOverTile } from './tile.ts';

const burst = { count: 12, size: 40, seconds: 1, reach: 260, fall: 300 };
registerParticles({
  'turntiles/0': { ...burst, picture: 'art://item-coin' },
  'turntiles/1': { ...burst, picture: 'art://item-crystal' },
});

const rowTile = turnableTile(72);
const handTile = turnableTile(50);

const page = group(
  { size: [860, 470] },
  {
    god: image('art://cat-treasurer', { at: [-350, 166], size: [124, 131] }),
    'title@Label': heading('', { at: [20, 168], align: 'center', fontSize: 30 }),
    'sum@Layout': autoLayout(
      { at: [20, 168], layout: { spacingX: 12 } },
      {
        'icon@Sprite': image(null, { size: [64, 64] }),
        'amount@Label': text('', { fontSize: 48, weight: 900, color: INK.warning }),
      },
    ),
    'row@': autoLayout({ at: [0, 50], layout: { spacingX: 12 } }, {}),
    floor: tray(
      { at: [0, -76], size: [850, 104] },
      {
        name: text('手\n牌', { at: [-396, 0], fontSize: 22, weight: 700, color: INK.second }),
        'hand@': autoLayout({ at: [18, 0], layout: { spacingX: 8 } }, {}),
      },
    ),
    buttons: autoLayout(
      { at: [0, -186], layout: { spacingX: 30 } },
      {
        'btn_reborn@': btn('再翻一次', { size: [240, 84], color: 'jade', sub: '看广告' }),
        'btn_collect@': btn('领取奖励', { size: [240, 84], sub: ' ' }),
      },
    ),
    'more@': autoLayout(
      { at: [0, -182], layout: { spacingX: 34 } },
      {
        coin: image('art://item-coin', { size: [64, 64] }),
        next: image('art://glyph-arrow-right', { size: [34, 34], color: INK.second }),
        some: image('art://item-coin-some', { size: [78, 78] }),
        last: image('art://glyph-arrow-right', { size: [34, 34], color: INK.second }),
        pile: image('art://item-coin-pile', { size: [92, 92] }),
      },
    ),
    'effects@': group({ at: [0, 50] }, {}),
    'btn_rule@': ruleBtn({ at: [400, 200] }),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActGoldGod: uiActGoldGod;
  }
}

/**
 * A game in which the player turns over face-down tiles. The amount grows with each tile that is also in the player's
 * hand.
 */
@activityWindow('hall_turntiles://uiActGoldGod', { title: '财神送礼' }, page)
export class uiActGoldGod extends sumGameOf(page) {
  protected override readonly blank = { can_fan: false, addition: 0, currency: 0, reborn_flag: 0, recv_btn: 0 };
  protected override readonly skippedMessage = '您已跳过广告，无法获得';
  /** The amount that the window shows. */
  private shownAmount = 0;
  /** The tiles that were still face down when the game ended. */
  private revealedTiles: number[] = [];

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_reborn).Click(() => this.earnExtraTurn());
    UIEventListener.Get(this.btn_collect).Click(() => this.collectSum());
  }

  override reload(parms: ActivityParms): void {
    this.shownAmount = 0;
    this.revealedTiles = [];
    super.reload(parms);
  }

  protected override draw(data: GoldGodData): void {
    const { shoupai, baopai, reborn_flag, can_fan } = data;
    // A new game has other tiles, so forget the uncovered ones.
    if (can_fan) this.revealedTiles = [];
    // The extra turn has been used, even if the response to it was lost.
    if (reborn_flag !== -1) this.extraTurnAfter = -1;
    repeat(this.hand, handTile, sortHand(shoupai), (node, tile) => {
      showTile(node, tile, 'plain');
      markTile(node, baopai.includes(tile));
    });
    repeat(this.row, rowTile, baopai, (node, value, at) => {
      const revealedTile = value ? 0 : (this.revealedTiles[at] ?? 0);
      const look = tileLook(value || revealedTile, shoupai);
      showTile(node, tileFace(value || revealedTile), revealedTile && look === 'hit' ? 'plain' : look);
      UIEventListener.Get(node).Click(() => this.pick(at), null);
    });
    this.drawButtons(data);
    this.drawSum(data);
    this.showDots(Number(data.can_fan));
  }

  private drawButtons({ can_fan, baopai, reborn_flag, recv_btn, addition }: GoldGodData): void {
    const isOver = !can_fan && !this.hasExtraTurn;
    this.btn_reborn.active = isOver && reborn_flag === -1;
    // Hide the button while there is nothing to collect, because collecting may cost an advertisement.
    this.btn_collect.active = addition > 0 && (isOver || baopai.every((tile) => tile));
    this.more.active = !this.btn_reborn.active && !this.btn_collect.active;
    setSubtitle(this.btn_collect, recv_btn > 0 ? `${recv_btn}钻石` : recv_btn ? '看广告' : '');
    const endText = reborn_flag === -1 ? '还有一次翻牌机会！' : '这次没有翻中，下次再来吧';
    this.title.text = isOver ? endText : '翻出手牌里有的牌，奖励不断累积';
  }

  private drawSum({ addition, currency }: Pick<GoldGodData, 'addition' | 'currency'>): void {
    const from = this.shownAmount;
    const show = (amount: number) => {
      this.amount.text = amountText({ amount: Math.floor(amount), currency });
    };
    this.shownAmount = addition;
    this.title.node.active = !addition;
    this.sum.node.active = addition > 0;
    this.icon.picture = pictureAt(currencyIcon({ amount: addition, currency }));
    if (from !== addition)
      jumpNumberAction(1, from, addition, (amount) => this.shownAmount === addition && show(amount));
  }

  // ---- turning tiles

  private get hasExtraTurn(): boolean {
    return this.extraTurnAfter >= 0;
  }

  private get isExpired(): boolean {
    const { expire_tm } = this.currDetailData as GoldGodData;
    const isOver = expire_tm * 1000 < serverTime.now();
    if (isOver) hub.UiToast.showToast('本次活动已结束');
    return isOver;
  }

  private pick(index: number): void {
    const { can_fan, baopai } = this.currDetailData as GoldGodData;
    if (this.isBusy || baopai[index] || !(can_fan || this.hasExtraTurn) || this.isExpired) return;
    void this.play({
      ask: () => this.act(ActivityAction.TURN_GOLD_GOD, { index }),
      show: async ({ act_data }) => {
        this.extraTurnAfter = -1;
        if (act_data) await this.showTurned(index, act_data as TurnResult);
      },
    });
  }

  private async showTurned(index: number, result: TurnResult): Promise<void> {
    const { shoupai, currency } = this.currDetailData as GoldGodData;
    const { pai_val, miss_pai, reborn_flag, addition = 0, baopai = [] } = result;
    const value = pai_val || tileFace(miss_pai);
    await turnOverTile(this.row.children[index]!, value, pai_val ? 'hit' : 'missed');
    hub.AudioHelper.Self?.playClip(AudioName.desk_chupai2);
    for (const [at, tile] of sortHand(shoupai).entries()) {
      if (tile === value) markTile(this.hand.children[at]!, true);
    }
    this.drawSum({ addition, currency });
    if (pai_val) this.burst(this.row.children[index]!, currency);
    else if (!reborn_flag) await this.revealTiles(baopai);
  }

  private burst({ x }: Node, currency: number): void {
    this.effects.x = x;
    this.effects.ensureComponent(Particles).play(`turntiles/${currency}`);
  }

  /** Shows the tiles that were still face down. */
  private async revealTiles(tiles: number[]): Promise<void> {
    const { shoupai, baopai } = this.currDetailData as GoldGodData;
    this.revealedTiles = tiles;
    await this.waitForSeconds(1);
    const coveredIndexes = [...baopai.keys()].filter((at) => this.row.children[at] && !baopai[at]);
    const animations = coveredIndexes
      .filter((at) => tiles[at]! < 100)
      .map((at) => {
        const tile = tiles[at]!;
        return turnOverTile(this.row.children[at]!, tile, shoupai.includes(tile) ? 'plain' : 'missed');
      });
    await Promise.all(animations);
    await this.waitForSeconds(0.6);
  }

  private earnExtraTurn(): void {
    if (this.isExpired) return;
    this.watchAdvert(AdSceneType.ad_30, () => {
      this.extraTurnAfter = 0;
      this.drawButtons(this.currDetailData);
      hub.UiToast.showToast('已获得翻牌机会');
    });
  }

  private collectSum(): void {
    const { addition: amount, currency, recv_btn } = this.currDetailData as GoldGodData;
    const isPaid = recv_btn > 0;
    this.collect({
      amount,
      currency,
      diamonds: isPaid ? recv_btn : 0,
      advert: recv_btn === -1 ? AdSceneType.ad_31 : 0,
      scene: isPaid ? SCENE_TYPE.TYPE_5 : SCENE_TYPE.TYPE_34,
    });
  }
}
