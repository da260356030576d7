import { globalData } from '../../core/state/GlobalData.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { faceOf } from '../net/cards.ts';
import { KONG_CODES } from '../net/moves.ts';
import type { BattleContent } from '../net/schema.ts';
import { THINKING_SECONDS } from './battleData.ts';
import { battle } from './messages.ts';
import { isCovered, kongTiles, translateDraws } from './moves.ts';
import { offerMoves } from './offers.ts';
import { paymentHistory } from './payments.ts';
import {
  phaseMessages,
  SEATS,
  seatsMessage,
  suitChosenMessage,
  suitsMessage,
  type TableMessage,
  tableMessage,
  toTile,
  trusteesMessage,
} from './tableMessages.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_BGANG } = Opt_Enum_MJ;

type Tiles = NonNullable<BattleContent<'S2c_Skill_release'>['player_info'][number]['player_card_info']>;

const DESK_PLAYING = 20;
/** Code for a player who uses no card. Some servers also send it for players who haven't chosen yet. */
const NO_CARD = 1;
const COVERED_TILE_FLAG = 10;
/** Room states once the first tile has been discarded. */
const PLAYING_STATES = ['DealAction', 'OtherAction'];
/** The move whose tile can still be claimed, by the server's code for the last move. */
const CLAIMABLE_MOVES: Record<number, number | undefined> = { 2: OPT_CHU_PAI, 6: OPT_BGANG };

/** Restores the whole table for a player who reconnects. */
export function restoreMessages(model: BattleModel, received: BattleContent<'S2c_Skill_release'>): TableMessage[] {
  const { player_info: players, room_state: state, tip } = received;
  model.join(players);
  const turn = model.seatOf(received.currentplayer);
  const tilesOf = SEATS.map((seat) => players.find(({ chair }) => chair === seat + 1)!.player_card_info!);
  const ownTiles = tilesOf[model.own]!;
  // The three tiles that a player has given away are shown face down until they are exchanged.
  const given = tilesOf.map(({ hand }) => (state === 'ExchangeCards' && hand.length < 13 ? 3 : 0));
  Object.assign(model, {
    banker: model.seatOf(received.banker),
    dice: [received.dice_1, received.dice_2],
    // Puts the drawn tile last, as during play. The server may list it anywhere.
    hand: ownTiles.hand.toSorted((a, b) => Number(a === ownTiles.lastAddCard) - Number(b === ownTiles.lastAddCard)),
    hasWon: ownTiles.hu.length > 0,
    given: Array(given[model.own]).fill(0),
  });
  for (const { dbinfo, entrust, leave: hasLeft, redouble, upperlimit } of players) {
    const isEntrusted = entrust === 2;
    Object.assign(model.players[model.seatOf(dbinfo!.id)]!, { isEntrusted, hasLeft, redouble, upperlimit });
  }
  // Before the first discard it may be nobody's turn.
  const lastCard = tilesOf[turn]?.lastAddCard;
  const { redouble, upperlimit } = players.find(({ chair }) => chair === model.own + 1)!;
  const hasChosen: Record<string, boolean | undefined> = {
    DiscardType: ownTiles.lack > 0,
    Redouble: redouble > NO_CARD,
    UpperLimit: upperlimit > NO_CARD,
  };
  const mustChoose = !model.given.length && !hasChosen[state];
  const secondsLeft = battleConnection.secondsUntil(received.time);
  // If the player can only discard, the server may send no moves, so the discards are offered anyway. After a win, the
  // server discards for the player when the time is up.
  const mustDiscard =
    PLAYING_STATES.includes(state) && turn === model.own && ownTiles.hand.length % 3 === 2 && !model.hasWon;
  return [
    seatsMessage(model),
    tableMessage(battle.OPT_RECONECT, {
      deskState: DESK_PLAYING,
      daoState: 0,
      mySite: model.own,
      currJu: 0,
      maxJu: 0,
      zhuangSite: model.banker,
      chupaiSite: turn,
      touzArr: model.dice,
      playerNum: SEATS.length,
      playerData: SEATS.map((seat) => ({ ...tileData(model, seat, tilesOf[seat]!, given[seat]!), pSite: seat })),
      operCode: CLAIMABLE_MOVES[received.lastOp] ?? 0,
      pSite: turn,
      operPaiArr: lastCard ? [toTile(lastCard, turn)] : [],
      pai_leavenum: received.wallLen,
      thinkTime: thinkingSince(received.time),
    }),
    tableMessage(battle.Reconect_SELF, {
      changeProcess: state === 'ExchangeCards' ? 1 : 4,
      playerData: SEATS.map((seat) => winData(tilesOf[seat]!, given[seat]!)),
    }),
    trusteesMessage(model),
    paymentHistory(model, received.IOChange),
    ...(tilesOf.every(({ lack }) => lack > 0) ? [suitsMessage(model, 3, (seat) => tilesOf[seat]!.lack)] : []),
    ...players
      .filter(({ giveup }) => giveup)
      .map(({ chair }): TableMessage => tableMessage(battle.PLAYER_GAVE_UP, { seat: chair - 1 })),
    ...(mustChoose ? phaseMessages(model, state, received.time) : []),
    ...(state === 'DiscardType' && ownTiles.lack ? [suitChosenMessage(model)] : []),
    ...(received.isCrazyTime && received.deal_hzmjs.length ? [translateDraws(model, received.deal_hzmjs)] : []),
    ...(tip.length || (mustDiscard && secondsLeft > 0) ? offerMoves(model, tip, turn === model.own, secondsLeft) : []),
  ];
}

/**
 * Returns when each seat began to think, by the hall's clock. A time limit that has already passed doesn't belong to
 * this turn, so the list is empty then.
 */
function thinkingSince(until: number): number[] {
  const secondsLeft = battleConnection.secondsUntil(until);
  const now = Math.floor(globalData.getServerTime() / 1000);
  return secondsLeft > 0 ? SEATS.map(() => now - (THINKING_SECONDS - secondsLeft)) : [];
}

function tileData(model: BattleModel, seat: number, tiles: Tiles, given: number) {
  const isOwn = seat === model.own;
  const meldData = (operCode: number, cards: readonly number[], provider: number, flag = 0) => ({
    operCode,
    painum: cards.length,
    paiArr: cards.map((card, at) => toTile(card, provider && !at ? model.seatOf(provider) : seat, at < 3 ? flag : 0)),
  });
  return {
    handNum: tiles.hand.length + given,
    showPaiArr: isOwn ? tiles.hand.map((card) => toTile(card, 0)) : [],
    lpaiVal: isOwn ? faceOf(tiles.lastAddCard) : 0,
    lpaiflg: 0,
    dachuArr: tiles.play_out.map((card) => toTile(card, 0)),
    buhuaArr: [],
    cpgArr: [
      ...tiles.gang.map(({ type, provider, ...received }) => {
        const cards = kongTiles(received);
        return meldData(KONG_CODES[type]!, cards, provider, isCovered(type, cards) ? COVERED_TILE_FLAG : 0);
      }),
      ...tiles.pong.map(({ cards, provider }) => meldData(OPT_PENG, cards, provider)),
    ],
  };
}

const winData = ({ hu }: Tiles, given: number) => ({
  kouPai: Number(given > 0),
  huNum: hu.length,
  paiArr: hu.map(({ huCard, iscopy }) => ({ paiValu: faceOf(huCard), huSite: 0, isMorehu: Number(iscopy) })),
});
