import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { currentRoom } from '../../services/rooms/roomRows.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { fieldsOf, make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { SeatTiles, Tile } from '../board/Board.ts';
import { inOrder } from '../board/order.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import type { HandResult } from '../handResults.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { uigameDoubleStart } from '../start/uigameDoubleStart.ts';
import { showFlatTile } from './flatTiles.ts';
import { resultRow, settlementLayout } from './settlementLayout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamediss: uiGamediss;
  }
}

const TILE = 36;
const GAP = 10;

/** How a hand in a coin room ended, from the winners down; the next one is a tap away. */
@window('ui_game_base://uiGamediss', settlementLayout)
export class uiGamediss extends formOf(settlementLayout) {
  private done: () => void = () => {};
  private starter!: uigameDoubleStart;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btnHall).Click(() => this.back_hall());
    UIEventListener.Get(this.btnClose, true, true).Click(() => this.back_hall(), AudioName.btnclose);
    this.starter = this.next.addComponent(uigameDoubleStart);
    this.starter.init(this.next);
  }

  override reload(done: () => void, result: HandResult): void {
    this.done = done;
    eventMananger.sendEvent(GmeventName.g_result_ui_show, true);
    const players = result.players
      .map((player) => ({ ...player, site: mjTools.getUidToSiteInGame(player.user_id) }))
      .sort((a, b) => b.real_score - a.real_score);
    this.starter.setData(currentRoom(), true);
    for (const [at, place] of this.rows.children.entries()) {
      place.removeChildren();
      const player = players[at];
      if (player) this.showPlayer(place, player.site, player.real_score, player.init_score);
    }
  }

  override onPlayHideEnd(): void {
    eventMananger.sendEvent(GmeventName.g_result_ui_show, false);
    this.done();
  }

  private showPlayer(place: Node, site: Seat, score: number, before: number): void {
    const { board, currZhuangSite, currHuSite } = globalData.gameData as mjDataBase;
    const player = globalData.deskPlayers.find((other) => other.site === site);
    const node = make(resultRow, 'player', place);
    const row = fieldsOf(node, resultRow);
    row.lb_name.text = player?.nick ?? '';
    row.lb_coins.text = dovTools.format(before + score);
    row.banker.active = site === currZhuangSite;
    row.lb_score.text = `${score > 0 ? '+' : ''}${score.toLocaleString('en')}`;
    row.lb_score.color = score > 0 ? '#E0701A' : '#5A6C9E';
    if (player?.head) {
      const show = (picture: typeof row.head.picture) => {
        if (row.head.isValid) row.head.picture = picture;
      };
      hub.assetHelper.load_remote_img(player.head, { ext: '.png' }, row.head.node).then(show, () => {});
    }
    const seat = board.seats[site];
    if (seat) showTiles(row.tiles, seat, board.wild, site === currHuSite);
    for (const words of kindsOf(site)) make(chip(words, site === currHuSite), words, row.kinds);
  }

  // ---- what comes next

  back_hall(): void {
    this.hide();
    eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  }

  updateBallRecord(): void {}

  @listen_method([EventName.gold_re_start_match, EventName.gold_match_game, EventName.on_game_desk_init])
  onNextHand(): void {
    if (this.node.active) this.hide();
  }
}

/** Melds first, then the hand, and the winning tile apart. */
function showTiles(row: Node, seat: SeatTiles, wild: number[], hasWon: boolean): void {
  const add = (tile: Tile) => {
    const node = make(flatTile(TILE), 'tile', row);
    showFlatTile(node, tile.value, wild.includes(tile.value));
  };
  const gap = () => make(flatTile(GAP, { opacity: 0 }), 'gap', row);
  for (const { tiles } of seat.melds) {
    tiles.forEach(add);
    gap();
  }
  inOrder(seat.hand, wild).reverse().forEach(add);
  if (hasWon) gap();
  seat.drawn.forEach(add);
}

/** What the server says about a seat: kinds, and after a colon what they are worth together. */
function kindsOf(site: Seat): string[] {
  const { currSuanfen302 } = globalData.gameData as mjDataBase;
  const words = currSuanfen302?.scoreArr.find(({ pSite }) => pSite === site)?.strContent ?? '';
  return words.split(/[ :]/).filter(Boolean);
}

const chip = (words: string, hasWon: boolean) =>
  night(
    { size: [words.length * 19 + 22, 28], radius: 14 },
    { text: text(words, { fontSize: 18, weight: 700, color: hasWon ? INK.sum : INK.cream }) },
  );
