import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { named } from '../../engine/registry.ts';
import type { Touch } from '../../engine/touch/Touch.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import { pond } from '../../table/desk/pond.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { type FieldsOf, fieldsOf, make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { dropped, middleOf, type Point, type Spot, spotAt, tapped } from './gestures.ts';
import { ACT, MARKED, type MarketTile, MERGED, type Move, merges } from './Market.ts';
import type { zzqClient } from './zzqClient.ts';

const words = (at: Point) => text('', { at, fontSize: 26, color: INK.cream });
const button = (label: string, at: Point, color: 'gold' | 'jade' | 'paper' = 'paper') =>
  btn(label, { at, size: [110, 54], color });

const layout = screen({
  pond: image(pond),
  shop: night({ at: [10, 180], size: [660, 150] }, {}),
  boxes: night({ at: [10, 15], size: [660, 130] }, {}),
  hand: night({ at: [64, -244], size: [1090, 130] }, {}),
  'round@Label': words([-20, 300]),
  'crystals@Label': words([220, 300]),
  'worth@Label': words([-200, -118]),
  'refresh@': button('刷新', [425, 212], 'jade'),
  'lock@': button('锁定', [545, 212]),
  'unlock@': button('解锁', [545, 212], 'gold'),
  'extend@': button('扩容', [425, -35]),
  'ready@': button('准备', [545, -35], 'gold'),
  'merge@': button('合成', [270, -118], 'gold'),
  'tiles@': group({}, {}),
});

/** How far a finger goes before it drags. */
const STILL = 12;
const markOf = ({ flag }: MarketTile) => (flag === MARKED ? 'bao' : flag === MERGED ? 'he' : null);

/** The market: shop, boxes and hand, whose tiles are tapped or dragged. */
@named('gameDesk_zzq')
export class gameDesk_zzq extends Component {
  readonly deskLeftNum = { startTimer: () => {}, stopTimer: () => {} };
  private parts!: FieldsOf<typeof layout>;
  private held: { spot: Spot; from: Point; to: Point } | null = null;
  private stop = () => {};

  override onLoad(): void {
    const row = make(layout, 'market', app.scene.canvas);
    this.parts = fieldsOf(row, layout);
    const { refresh, lock, unlock, extend, ready, merge } = this.parts;
    const acts: [Node, () => Move][] = [
      [refresh, () => ({ act: ACT.refresh })],
      [lock, () => ({ act: ACT.lock })],
      [unlock, () => ({ act: ACT.unlock })],
      [extend, () => ({ act: ACT.extend })],
      [ready, () => ({ act: ACT.ready })],
      [merge, () => ({ act: ACT.merge, optPai: merges(this.market)[0] })],
    ];
    for (const [node, move] of acts) UIEventListener.Get(node, false).Click(() => this.client.move(move()));
    this.stop = touches.free.on((event, touch) => this.follow(event, touch));
    this.schedule(() => this.showTime(), 0.25);
  }

  override onDestroy(): void {
    this.stop();
  }

  private get client(): zzqClient {
    return globalData.gameClient as zzqClient;
  }

  private get market() {
    return this.client.data.moves.shown;
  }

  private follow(event: string, { point: { x, y } }: Touch): void {
    const { market, held } = this;
    if (event === 'start') {
      const spot = market.isReady ? null : spotAt([x, y], market);
      this.held = spot && { spot, from: [x, y], to: [x, y] };
    } else if (held && event === 'move') {
      held.to = [x, y];
    } else if (held) {
      this.held = null;
      const isTap = Math.hypot(x - held.from[0], y - held.from[1]) < STILL;
      const move = isTap ? tapped(held.spot, market) : dropped(held.spot, [x, y], market);
      if (typeof move === 'string') hub.UiToast.showToast(move);
      else if (move) this.client.move(move);
    }
    this.align();
  }

  align(): void {
    const { market, parts, held } = this;
    const { worth, result } = this.client.board;
    parts.tiles.removeChildren();
    for (const [row, tiles] of Object.entries({ shop: market.shop, box: market.boxes, hand: market.hand })) {
      for (const [at, tile] of tiles.entries()) {
        const spot = { row: row as Spot['row'], at };
        const isHeld = held?.spot.row === row && held.spot.at === at;
        if (tile.value) this.lay(tile, isHeld ? held.to : middleOf(spot));
      }
    }
    parts.crystals.text = `水晶 ${market.crystals}`;
    const own = result?.playerInfos.find(({ pSite }) => pSite === globalData.mySite);
    if (own) parts.worth.text = `第${own.rankNum}名  ${own.jiesuanfen > 0 ? '+' : ''}${own.jiesuanfen}`;
    else parts.worth.text = worth?.canHu ? `${worth.huName} ×${worth.score * Math.max(1, worth.score_1)}` : '';
    parts.merge.active = merges(market).length > 0;
    parts.lock.active = !market.isLocked;
    parts.unlock.active = market.isLocked;
    parts.ready.active = !market.isReady;
    this.showTime();
  }

  private lay(tile: MarketTile, at: Point): void {
    showFlatTile(make(flatTile(74, { at }), 'tile', this.parts.tiles), tile.value, markOf(tile));
  }

  private showTime(): void {
    const { round, rounds, endsAt } = this.client.board;
    const seconds = Math.max(0, Math.ceil((endsAt - globalData.getServerTime()) / 1000));
    this.parts.round.text = round ? `第${round}/${rounds}轮  ${seconds}秒` : '';
  }

  // ---- what all tables are asked for

  on_init(): void {}
  endChoice(): void {}
  deskLight_show(): void {}

  playEnterDeskAni(done: () => void): void {
    done();
  }
}
