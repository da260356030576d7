import { currencyOfType } from '../../../../core/config/currencies.ts';
import { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { jumpNumberAction } from '../../../../core/tools/moves.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { ActivityAction } from '../../../../core/wire/hall/activities.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { NO_SOUND, UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, heading, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { tray } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import {
  canGetExtraTurn,
  costsAdvert,
  type GoldGodData,
  isMissed,
  priceInDiamonds,
  sortHand,
  type TurnResult,
  tileFace,
  tileLook,
} from './goldGod.ts';
import { amountText, playBurst, sumGameOf } from './SumGame.ts';
import { markTile, showTile, turnableTile, turnOverTile } from './tile.ts';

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
 * A game in which the player turns over face-down tiles. Each tile that is also in the player's hand adds to the prize.
 */
@activityWindow('hall_turntiles://uiActGoldGod', { title: '财神送礼' }, page)
export class uiActGoldGod extends sumGameOf(page) {
  declare currDetailData: GoldGodData;
  protected override readonly defaultDetails: Partial<GoldGodData> = {
    can_fan: false,
    addition: 0,
    currency: 0,
    reborn_flag: 0,
    recv_btn: 0,
  };
  protected override readonly skippedMessage = '您已跳过广告，无法获得';
  /** The won amount that the window currently shows, from which it counts up to a new one. */
  private shownAmount = 0;
  /** The whole row of tiles, which the server reveals at the end of a game; empty if it hasn't been revealed. */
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

  protected override get turnsTaken(): number {
    return this.currDetailData.baopai.filter((tile) => tile).length;
  }

  protected override draw(data: GoldGodData): void {
    super.draw(data);
    const { shoupai: hand, baopai: row, can_fan: canTurn } = data;
    // A new game has new tiles, so forget those that were revealed at the end of the last game.
    if (canTurn) this.revealedTiles = [];

    repeat(this.hand, handTile, sortHand(hand), (node, tile) => {
      showTile(node, tile, 'plain');
      markTile(node, row.includes(tile));
    });

    this.drawRow(data);
    this.drawButtons(data);
    this.drawSum(data);
    this.setRedDotCount(canTurn ? 1 : 0);
  }

  private drawRow({ baopai, shoupai }: GoldGodData): void {
    repeat(this.row, rowTile, baopai, (node, turnedTile, index) => {
      if (turnedTile) showTile(node, tileFace(turnedTile), tileLook(turnedTile, shoupai));
      else this.showUnturnedTile(node, this.revealedTiles[index] ?? 0, shoupai);
      UIEventListener.Get(node).Click(() => this.turnTile(index), NO_SOUND);
    });
  }

  /** Shows a tile that the player hasn't turned over: face down, or face up if it was revealed when the game ended. */
  private showUnturnedTile(node: Node, revealedTile: number, hand: number[]): void {
    const look = tileLook(revealedTile, hand);
    showTile(node, tileFace(revealedTile), look === 'hit' ? 'plain' : look);
  }

  private drawButtons(data: GoldGodData): void {
    const { can_fan: canTurn, baopai: row, addition: wonAmount } = data;
    const isOver = !canTurn && !this.hasExtraTurn;
    const canEarnTurn = isOver && canGetExtraTurn(data);
    const areAllTilesTurned = row.every((tile) => tile);
    // Hide the button while there is nothing to collect, because collecting may cost an advertisement.
    const canCollect = wonAmount > 0 && (isOver || areAllTilesTurned);

    this.btn_reborn.active = canEarnTurn;
    this.btn_collect.active = canCollect;
    this.more.active = !canEarnTurn && !canCollect;
    setSubtitle(this.btn_collect, priceText(data));

    // The title is only visible while there is nothing to collect. A player who has won has then collected the amount.
    const hasWon = row.some((tile) => tile && !isMissed(tile));
    if (!isOver) this.title.text = '翻出手牌里有的牌，奖励不断累积';
    else if (canEarnTurn) this.title.text = '还有一次翻牌机会！';
    else this.title.text = hasWon ? '奖励已领取，下次再来吧' : '这次没有翻中，下次再来吧';
  }

  /** Shows the amount that the player has won so far. Until there is one, the title takes its place. */
  private drawSum({ addition: wonAmount, currency }: Pick<GoldGodData, 'addition' | 'currency'>): void {
    this.title.node.active = !wonAmount;
    this.sum.node.active = wonAmount > 0;
    this.icon.picture = pictureAt(currencyOfType(currency).icon);
    if (wonAmount !== this.shownAmount) this.countTo(wonAmount, currency);
  }

  /** Counts from the amount shown so far to a new one. */
  private countTo(newAmount: number, currency: number): void {
    const previousAmount = this.shownAmount;
    this.shownAmount = newAmount;

    jumpNumberAction(1, previousAmount, newAmount, (amount) => {
      const isOutdated = this.shownAmount !== newAmount;
      if (!isOutdated) this.amount.text = amountText({ amount: Math.floor(amount), currency });
    });
  }

  // ---- turning over tiles

  /** Returns whether the game has ended, and tells the player if so. */
  private checkExpired(): boolean {
    const { expire_tm } = this.currDetailData;
    const isExpired = expire_tm * 1000 < serverTime.now();
    if (isExpired) hub.UiToast.showToast('本次活动已结束');
    return isExpired;
  }

  private turnTile(index: number): void {
    const { can_fan: canTurn, baopai: row } = this.currDetailData;
    const isTurned = !!row[index];
    const hasTurnLeft = canTurn || this.hasExtraTurn;
    if (this.isBusy || isTurned || !hasTurnLeft || this.checkExpired()) return;

    void this.makeMove({
      send: () => this.sendAction(ActivityAction.TURN_GOLD_GOD, { index }),
      showResult: async ({ act_data }) => {
        if (act_data) await this.showTurned(index, act_data as TurnResult);
      },
    });
  }

  private async showTurned(index: number, result: TurnResult): Promise<void> {
    const { shoupai: hand, currency } = this.currDetailData;
    const { pai_val: hitTile, miss_pai: missedTile, addition = 0, baopai: wholeRow = [] } = result;
    // A tile is a hit if the player's hand contains it.
    const isHit = !!hitTile;
    const tile = isHit ? hitTile : tileFace(missedTile);

    const turnedNode = this.row.children[index]!;
    await turnOverTile(turnedNode, tile, isHit ? 'hit' : 'missed');
    hub.AudioHelper.Self?.playClip(AudioName.desk_chupai2);

    // Marks the same tile in the hand.
    for (const [handIndex, handTile] of sortHand(hand).entries()) {
      if (handTile === tile) markTile(this.hand.children[handIndex]!, true);
    }

    this.drawSum({ addition, currency });
    if (isHit) {
      this.effects.x = turnedNode.x;
      playBurst(this.effects, currency);
      return;
    }

    // After a miss, the game is over unless the player can get an extra turn.
    const isGameOver = !result.reborn_flag;
    if (isGameOver) await this.revealTiles(wholeRow, index);
  }

  /**
   * Turns over the tiles that are still face down at the end of the game. `lastTurned` is the index of the tile that the
   * player has turned over last.
   */
  private async revealTiles(tiles: number[], lastTurned: number): Promise<void> {
    const { shoupai: hand, baopai: row } = this.currDetailData;
    this.revealedTiles = tiles;
    await this.waitForSeconds(1);

    const animations: Promise<void>[] = [];
    for (const [index, turnedTile] of row.entries()) {
      const node = this.row.children[index];
      const tile = tiles[index];
      if (!node || tile === undefined) continue;

      // `row` was loaded before the last turn, so it doesn't contain the tile of that turn.
      const isFaceUp = !!turnedTile || index === lastTurned;
      if (isFaceUp) continue;

      // These tiles turn over in their place, because the player hasn't picked them up.
      animations.push(turnOverTile(node, tileFace(tile), hand.includes(tile) ? 'plain' : 'missed', 0));
    }

    await Promise.all(animations);
    await this.waitForSeconds(0.6);
  }

  private earnExtraTurn(): void {
    if (this.checkExpired()) return;
    this.watchAdvert(AdSceneType.ad_30, () => {
      this.addExtraTurn();
      this.drawButtons(this.currDetailData);
      hub.UiToast.showToast('已获得翻牌机会');
    });
  }

  private collectSum(): void {
    const data = this.currDetailData;
    const diamonds = priceInDiamonds(data);
    this.collect({
      amount: data.addition,
      currency: data.currency,
      diamonds,
      advert: costsAdvert(data) ? AdSceneType.ad_31 : 0,
      scene: diamonds ? SCENE_TYPE.HALL : SCENE_TYPE.HALL_TOP_RIGHT,
    });
  }
}

/** Returns the second line of the button that collects the amount. It is empty if collecting is free. */
function priceText(data: GoldGodData): string {
  if (costsAdvert(data)) return '看广告';
  const diamonds = priceInDiamonds(data);
  return diamonds ? `${diamonds}钻石` : '';
}
