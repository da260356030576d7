import { pokerClock } from '../../cards/view/pokerClock.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, setText, text } from '../../ui/kit/elements/basic.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type FieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { type Point, spotPosition } from './gestures.ts';
import type { marketLayout } from './layout.ts';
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

/** Highest number of merges that are offered at once. */
const MAX_MERGES = 4;
const LAST_SECONDS = 5;
/** How long a player's last hand is shown, in seconds, and the width of its tiles. */
const [LAST_HAND_TIME, SMALL_TILE] = [2, 48];
/** Horizontal position of the hand, to the right of the portraits. */
const HAND_X = -482;
/** Opacity of buttons that currently do nothing. */
const GREY_OPACITY = 130;

const setNumber = (node: Node, words: string) => {
  node.child('num')!.component(Label)!.text = words;
};

/** Everything around the market's tiles: the prices, the value of the hand, and the buttons. */
export class MarketSigns {
  private readonly clock: pokerClock;
  private offered = '';
  private isBurning = false;
  private lastTick = 0;

  constructor(
    private readonly parts: FieldsOf<typeof marketLayout>,
    private readonly act: (move: Move) => void,
  ) {
    this.clock = new pokerClock(parts.timeNode, [0, 0]);
    const buttonMoves: [Node, number][] = [
      [parts.btn_refresh, MOVE_CODE.refresh],
      [parts.btn_lock, MOVE_CODE.lock],
      [parts.btn_unlock, MOVE_CODE.unlock],
      [parts.btn_ready, MOVE_CODE.ready],
      [parts.buyLayer, MOVE_CODE.extend],
    ];
    parts.buyLayer.addComponent(Button);
    for (const [node, code] of buttonMoves) UIEventListener.Get(node, true, true).Click(() => act({ act: code }));
    UIEventListener.Get(parts.btn_gang, true, true).Click(() => this.unfold(true));
    UIEventListener.Get(parts.btn_guo, true, true).Click(() => this.unfold(false));
    UIEventListener.Get(parts.btn_tuijian, true, true).Click(() => this.showAdvice());
  }

  private get data(): zzqData {
    return tableData(zzqData);
  }

  reset(): void {
    this.showGrant(0);
    this.parts.cardLayer.active = false;
    this.unfold(false);
  }

  align(board: MarketBoard, market: Market, isLocked: boolean): void {
    const { parts } = this;
    const { prices } = this.data;
    const { round, rounds, endsAt, result, advice } = board;
    parts.label_level.text = round ? `第${round}/${rounds}轮` : '';
    this.clock.show(result || !round ? 0 : endsAt);
    parts.label_diamond.text = String(market.crystals);
    for (const [at, price] of parts.prices.children.entries()) {
      const tile = market.shop[at];
      parts.offers.children[at]!.active = !!tile;
      price.active = !!tile?.value;
      parts.locks.children[at]!.active = market.isLocked && price.active;
      if (tile?.value) setNumber(price, String(buyPrice(tile, prices)));
    }
    setNumber(parts.refreshCost, String(prices.resetting));
    this.updateBoxes(market.boxes.length, prices);
    for (const [at, place] of parts.places.children.entries())
      place.active = at < handCapacity(market.hand, market.groups.length);
    parts.btn_lock.active = !market.isLocked;
    parts.btn_unlock.active = market.isLocked;
    // A player who is ready can't do anything else in this round.
    for (const node of [parts.btn_lock, parts.btn_unlock, parts.btn_refresh, parts.buyLayer])
      node.opacity = market.isReady ? GREY_OPACITY : 255;
    const isPlayed = !result && round > 0;
    parts.btn_ready.active = isPlayed && !market.isReady;
    parts.waiting.node.active = isPlayed && market.isReady;
    parts.btn_tuijian.active = advice?.haveTuiJian === 1;
    this.updateHandValue(board);
    this.updateMerges(isLocked ? [] : mergeableValues(market).slice(0, MAX_MERGES));
  }

  /** Shows the boxes that the player owns, and the next one, which can be bought. */
  private updateBoxes(owned: number, prices: Prices): void {
    const { boxes, buyLayer } = this.parts;
    for (const [at, box] of boxes.children.entries()) box.active = at <= owned;
    buyLayer.active = owned < MAX_BOXES;
    buyLayer.setPosition(...spotPosition({ row: 'box', at: owned }));
    setNumber(buyLayer.child('price')!, String(boxPrice(owned, prices)));
  }

  private updateHandValue({ worth, market, result }: MarketBoard): void {
    const { label_type, label_score, spr_beiBox, huoLayer } = this.parts;
    label_type.text = worth?.huName ?? '';
    label_score.text = `${worth?.score ?? 0}倍`;
    const extraTimes = worth?.score_1 ?? 0;
    spr_beiBox.active = extraTimes > 0;
    setText(spr_beiBox, `ⅹ${extraTimes}`);
    const isWinning = !!worth?.canHu && !result;
    // Kongs take up the last places, three for each kong.
    const firstKongPlace = huoLayer.children.length - 3 * market.groups.length;
    for (const [at, flame] of huoLayer.children.entries()) {
      flame.active = isWinning && (at < market.hand.length || at >= firstKongPlace);
      if (isWinning && !this.isBurning) flicker(flame, at);
    }
    if (isWinning && !this.isBurning) hub.AudioHelper.Self?.playClip(AudioName.hu_bgm);
    this.isBurning = isWinning;
  }

  // ---- merges

  private updateMerges(values: readonly number[]): void {
    const { optLayer, bgLayer } = this.parts;
    optLayer.active = values.length > 0;
    if (values.join() === this.offered) return;
    this.offered = values.join();
    this.unfold(false);
    bgLayer.removeChildren();
    for (const [at, optPai] of values.entries()) {
      const item = buildNode(
        group({ at: [82 * (at - (values.length - 1) / 2), 0], size: [76, 76] }, {}),
        'gang',
        bgLayer,
      );
      showTile(buildNode(flatTile(46, { at: [-12, 0] }), 'tile', item), { value: optPai, flag: 0 });
      buildNode(text('×4', { at: [26, -18], fontSize: 20, weight: 900, color: INK.sum }), 'num', item);
      item.addComponent(Button);
      UIEventListener.Get(item, true, true).Click(() => this.act({ act: MOVE_CODE.merge, optPai }));
    }
  }

  private unfold(isOpen: boolean): void {
    const { bgLayer, btn_gang, btn_guo } = this.parts;
    bgLayer.active = btn_guo.active = isOpen;
    btn_gang.active = !isOpen;
  }

  // ---- shown briefly

  showGain(crystals: number, at: Point): void {
    setNumber(this.parts.gain, `+${crystals}`);
    this.parts.gain.setPosition(...at);
  }

  /** Announces how many new tiles the player gets. With 0, hides the panel. */
  showGrant(tiles: number): void {
    const { sendCardLayer, label_title, cards } = this.parts;
    sendCardLayer.active = tiles > 0;
    label_title.text = `得到${tiles}张手牌`;
    // Placed above the existing tiles, but below the new ones.
    if (tiles) cards.add(sendCardLayer);
  }

  private showAdvice(): void {
    const { advice } = this.data.board;
    if (advice?.haveTuiJian === 1) hub.uiManager.getUiFrm('zzqGameTuiJian', (form) => form.show(advice));
  }

  /** Shows the hand with which a player ended the last round, next to their portrait. */
  showLastHand({ playersite, ...hand }: MessageOf<typeof messages.LAST_HAND>): void {
    if (!hand.handInfos.length) return;
    const { cardLayer } = this.parts;
    const [, y] = hub.uiManager.get_loaded_ui('UiGameUser')?.headPositionOf(mjTools.site_2_index(playersite)) ?? [0, 0];
    const tiles = tilesInRow(hand);
    cardLayer.removeChildren();
    for (const [at, tile] of tiles.entries()) {
      showTile(
        buildNode(flatTile(SMALL_TILE, { at: [16 + (SMALL_TILE + 2) * (at + 0.5), 0] }), 'hand', cardLayer),
        tile,
      );
    }
    transformOf(cardLayer).width = tiles.length * (SMALL_TILE + 2) + 32;
    cardLayer.setPosition(HAND_X, y);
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
    const secondsLeft = Math.ceil((endsAt - globalData.getServerTime()) / 1000);
    if (!round || result || secondsLeft < 1 || secondsLeft > LAST_SECONDS || secondsLeft === this.lastTick) return;
    this.lastTick = secondsLeft;
    hub.AudioHelper.Self?.playClip('audio_zzq://tick');
  }
}

function flicker(flame: Node, at: number): void {
  stopTweens(flame);
  flame.setScale(1);
  tween(flame)
    .delay(0.07 * (at % 5))
    .to(0.18, { scaleY: 1.2 })
    .to(0.22, { scaleY: 0.9 })
    .forever()
    .start();
}
