import { pokerClock } from '../../cards/view/pokerClock.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { group, setText, text } from '../../ui/kit/elements/basic.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { type Point, spotPosition } from './gestures.ts';
import { crystalAmount, type marketLayout } from './layout.ts';
import {
  boxPrice,
  buyPrice,
  handCapacity,
  MAX_BOXES,
  type Market,
  MOVE_CODE,
  type Move,
  mergeableValues,
  type Prices,
} from './Market.ts';
import type { MarketBoard } from './MarketBoard.ts';
import { tilesInRow } from './marketRow.ts';
import type { messages } from './messages.ts';
import { showTile } from './showTile.ts';
import { zzqData } from './zzqData.ts';

/**
 * A merge turns four equal tiles into one: the highest number of merges that are offered at once, and the distance
 * between their buttons.
 */
const [MAX_MERGES, MERGE_DISTANCE] = [4, 82];
/** How many seconds before the end of a round the clock starts to make a sound. */
const LAST_SECONDS = 5;
/** How long the hand with which a player ended the last round is shown, in seconds. */
const LAST_HAND_TIME = 2;
/**
 * For the hand with which a player ended the last round: the width of its tiles, the distance between two of them, and
 * the margin on both sides.
 */
const [SMALL_TILE, SMALL_TILE_DISTANCE, LAST_HAND_MARGIN] = [48, 50, 16];
/** Horizontal position of a hand from the last round, to the right of the portraits. */
const HAND_X = -482;
/** What is shown instead of the button with which the player ends the round: to players who have pressed it or are out. */
const [WAITING_TEXT, OUT_TEXT] = ['等待其他玩家...', '已出局，可返回大厅'];
/** Opacity of buttons that currently do nothing. */
const GREY_OPACITY = 130;

const setNumber = (amountNode: Node, words: string) => {
  fieldsOf(amountNode, crystalAmount).num.text = words;
};

/** Everything around the market's tiles: the prices, the value of the hand, and the buttons. */
export class MarketSigns {
  private readonly clock: pokerClock;
  /** The values of tiles that can currently be merged, separated by commas. Used to notice changes. */
  private shownMerges = '';
  private isBurning = false;
  /** The number of seconds left when the last tick was played. */
  private lastTick = 0;

  constructor(
    private readonly parts: FieldsOf<typeof marketLayout>,
    private readonly act: (move: Move) => void,
  ) {
    this.clock = new pokerClock(parts.timeNode, [0, 0]);

    parts.buyLayer.addComponent(Button);

    const onClick = (button: Node, action: () => void) => UIEventListener.withSharedCooldown(button).Click(action);
    onClick(parts.btn_refresh, () => act({ act: MOVE_CODE.refresh }));
    onClick(parts.btn_lock, () => act({ act: MOVE_CODE.lock }));
    onClick(parts.btn_unlock, () => act({ act: MOVE_CODE.unlock }));
    onClick(parts.btn_ready, () => act({ act: MOVE_CODE.ready }));
    onClick(parts.buyLayer, () => act({ act: MOVE_CODE.extend }));
    onClick(parts.btn_gang, () => this.setMergesOpen(true));
    onClick(parts.btn_guo, () => this.setMergesOpen(false));
    onClick(parts.btn_tuijian, () => this.showAdvice());
  }

  private get data(): zzqData {
    return tableData(zzqData);
  }

  reset(): void {
    this.showGrant(0);
    this.parts.cardLayer.active = false;
    this.setMergesOpen(false);
  }

  /** Updates everything around the tiles. While the player can't move tiles, no merges are offered. */
  align(board: MarketBoard, market: Market, areTilesLocked: boolean): void {
    const { parts } = this;
    const { prices } = this.data;
    const { round, rounds, endsAt, result, advice } = board;
    const isRoundRunning = !result && round > 0;

    parts.label_level.text = round ? `第${round}/${rounds}轮` : '';
    this.clock.show(isRoundRunning ? endsAt : 0);

    parts.label_diamond.text = String(market.crystals);
    this.updateShop(market, prices);
    this.updateBoxes(market.boxes.length, prices);

    // Shows as many places below the hand as it has room for tiles.
    const handPlaces = handCapacity(market.hand, market.groups.length);
    for (const [index, place] of parts.places.children.entries()) place.active = index < handPlaces;
    this.updateHandValue(board);

    this.updateButtons(market, { hasBegun: round > 0, isRoundRunning });
    parts.waiting.text = board.out[globalData.mySite] ? OUT_TEXT : WAITING_TEXT;
    parts.btn_tuijian.active = advice?.haveTuiJian === 1;
    const offeredMerges = areTilesLocked ? [] : mergeableValues(market).slice(0, MAX_MERGES);
    this.updateMerges(offeredMerges);
  }

  /** Shows a price for each tile in the shop, and whether the tiles are kept for the next round. */
  private updateShop({ shop, isLocked }: Market, prices: Prices): void {
    const { offers, locks, prices: priceNodes, refreshCost } = this.parts;

    for (const [index, priceNode] of priceNodes.children.entries()) {
      const tile = shop[index];
      offers.children[index]!.active = tile !== undefined;

      // A sold tile leaves an empty place in the shop.
      const isForSale = !!tile && tile.value > 0;
      priceNode.active = isForSale;
      locks.children[index]!.active = isForSale && isLocked;
      if (isForSale) setNumber(priceNode, String(buyPrice(tile, prices)));
    }

    setNumber(refreshCost, String(prices.resetting));
  }

  private updateButtons(
    { isLocked, isReady }: Market,
    { hasBegun, isRoundRunning }: { hasBegun: boolean; isRoundRunning: boolean },
  ): void {
    const { btn_lock, btn_unlock, btn_refresh, buyLayer, btn_ready, waiting } = this.parts;
    btn_lock.active = !isLocked;
    btn_unlock.active = isLocked;
    btn_ready.active = isRoundRunning && !isReady;
    waiting.node.active = isRoundRunning && isReady;

    // Nothing can be bought while opponents are being searched for, or once the player is ready for the round to end.
    const canBuy = hasBegun && !isReady;
    for (const button of [btn_lock, btn_unlock, btn_refresh, buyLayer]) button.opacity = canBuy ? 255 : GREY_OPACITY;
  }

  /** Shows the boxes that the player owns, and the next box, which can be bought. */
  private updateBoxes(ownedCount: number, prices: Prices): void {
    const { boxes, buyLayer } = this.parts;
    for (const [index, box] of boxes.children.entries()) box.active = index <= ownedCount;
    buyLayer.active = ownedCount < MAX_BOXES;
    buyLayer.setPosition(...spotPosition({ row: 'box', at: ownedCount }));
    setNumber(this.parts.boxPrice, String(boxPrice(ownedCount, prices)));
  }

  private updateHandValue({ worth, market, result }: MarketBoard): void {
    const { label_type, label_score, spr_beiBox } = this.parts;
    label_type.text = worth?.huName ?? '';
    label_score.text = `${worth?.score ?? 0}倍`;

    const factorForMarkedTiles = worth?.score_1 ?? 0;
    spr_beiBox.active = factorForMarkedTiles > 0;
    setText(spr_beiBox, `ⅹ${factorForMarkedTiles}`);

    const canWin = !!worth?.canHu && !result;
    this.updateFlames(market, canWin);
  }

  /** Shows flames above the tiles of a hand that can win. */
  private updateFlames(market: Market, isWinning: boolean): void {
    const startsToBurn = isWinning && !this.isBurning;
    this.isBurning = isWinning;

    // Each place in the hand has a flame. Kongs fill the last places, three for each kong, and all other tiles the first
    // ones.
    const flames = this.parts.huoLayer.children;
    const firstKongPlace = flames.length - 3 * market.groups.length;
    for (const [place, flame] of flames.entries()) {
      const isPlaceFilled = place < market.hand.length || place >= firstKongPlace;
      flame.active = isWinning && isPlaceFilled;
      if (startsToBurn) flicker(flame, place);
    }

    if (startsToBurn) hub.AudioHelper.Self?.playClip(AudioName.hu_bgm);
  }

  // ---- merging four equal tiles into one

  private updateMerges(values: readonly number[]): void {
    const { optLayer, bgLayer } = this.parts;
    optLayer.active = values.length > 0;
    if (values.join() === this.shownMerges) return;

    this.shownMerges = values.join();
    this.setMergesOpen(false);
    bgLayer.removeChildren();

    const firstX = (-MERGE_DISTANCE * (values.length - 1)) / 2;
    for (const [index, value] of values.entries()) this.addMergeButton(value, firstX + index * MERGE_DISTANCE);
  }

  /** Adds a button that merges four tiles of this value. */
  private addMergeButton(value: number, x: number): void {
    const button = buildNode(group({ at: [x, 0], size: [76, 76] }, {}), 'gang', this.parts.bgLayer);
    showTile(buildNode(flatTile(46, { at: [-12, 0] }), 'tile', button), { value, flag: 0 });
    buildNode(text('×4', { at: [26, -18], fontSize: 20, weight: 900, color: INK.sum }), 'num', button);
    button.addComponent(Button);
    UIEventListener.withSharedCooldown(button).Click(() => this.act({ act: MOVE_CODE.merge, optPai: value }));
  }

  /** Shows or hides the buttons with which the player chooses which four equal tiles to merge. */
  private setMergesOpen(isOpen: boolean): void {
    const { bgLayer, btn_gang, btn_guo } = this.parts;
    bgLayer.active = btn_guo.active = isOpen;
    btn_gang.active = !isOpen;
  }

  // ---- things that are only shown for a moment

  showGain(crystals: number, position: Point): void {
    setNumber(this.parts.gain, `+${crystals}`);
    this.parts.gain.setPosition(...position);
  }

  /** Announces how many new tiles the player gets. If `tileCount` is 0, hides the announcement. */
  showGrant(tileCount: number): void {
    const { sendCardLayer, label_title, cards } = this.parts;
    sendCardLayer.active = tileCount > 0;
    label_title.text = `得到${tileCount}张手牌`;
    // Appears above the existing tiles, but below the new ones.
    if (tileCount) cards.add(sendCardLayer);
  }

  private showAdvice(): void {
    const { advice } = this.data.board;
    if (advice?.haveTuiJian === 1) showForm('zzqGameTuiJian', advice);
  }

  /** Shows the hand with which a player ended the last round, next to that player's portrait. */
  showLastHand({ playersite, ...hand }: MessageOf<typeof messages.LAST_HAND>): void {
    if (!hand.handInfos.length) return;

    const { cardLayer } = this.parts;
    const tiles = tilesInRow(hand);
    cardLayer.removeChildren();
    for (const [index, tile] of tiles.entries()) {
      const x = LAST_HAND_MARGIN + SMALL_TILE_DISTANCE * (index + 0.5);
      showTile(buildNode(flatTile(SMALL_TILE, { at: [x, 0] }), 'hand', cardLayer), tile);
    }
    transformOf(cardLayer).width = tiles.length * SMALL_TILE_DISTANCE + 2 * LAST_HAND_MARGIN;

    const view = mjTools.site_2_index(playersite);
    const [, portraitY] = hub.uiManager.get_loaded_ui('UiGameUser')?.headPositionOf(view) ?? [0, 0];
    cardLayer.setPosition(HAND_X, portraitY);

    cardLayer.active = true;
    stopTweens(cardLayer);
    tween(cardLayer)
      .delay(LAST_HAND_TIME)
      .call(() => {
        cardLayer.active = false;
      })
      .start();
  }

  /** Updates the clock, and plays a sound in each of the last seconds of a round. */
  tick({ endsAt, result, round }: MarketBoard): void {
    this.clock.tick();

    const isRoundRunning = round > 0 && !result;
    if (!isRoundRunning) return;

    const secondsLeft = Math.ceil((endsAt - globalData.getServerTime()) / 1000);
    const isAlmostOver = secondsLeft >= 1 && secondsLeft <= LAST_SECONDS;
    if (!isAlmostOver || secondsLeft === this.lastTick) return;

    this.lastTick = secondsLeft;
    hub.AudioHelper.Self?.playClip('audio_zzq://tick');
  }
}

/** Lets a flame flicker. Flames next to each other start at different times. */
function flicker(flame: Node, place: number): void {
  stopTweens(flame);
  flame.setScale(1);
  tween(flame)
    .delay(0.07 * (place % 5))
    .to(0.18, { scaleY: 1.2 })
    .to(0.22, { scaleY: 0.9 })
    .forever()
    .start();
}
