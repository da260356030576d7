import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { COVERED_FLAG } from '../../table/board/Board.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { FULL_HAND_SIZE } from '../../table/rules/hand.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { faceOf } from '../net/cards.ts';
import { AUTO_PLAY, KONG_CODES } from '../net/moves.ts';
import type { BattleContent } from '../net/schema.ts';
import { battle } from './messages.ts';
import { isCovered, kongTiles, translateDraws } from './moves.ts';
import { offerMoves } from './offers.ts';
import { paymentHistory } from './payments.ts';
import {
  phaseMessages,
  SEATS,
  seatsMessage,
  suitProgressMessage,
  suitsMessage,
  type TableMessage,
  tableMessage,
  toTile,
  trusteesMessage,
} from './tableMessages.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_BGANG } = Opt_Enum_MJ;

type RestoredTable = BattleContent<'S2c_Skill_release'>;

/** A player's tiles and the suit they have given up (`lack`), as the server describes them. */
interface RestoredSeat extends NonNullable<RestoredTable['player_info'][number]['player_card_info']> {
  /** How many tiles the player has given away in an exchange that isn't over yet. Until then, they lie face down. */
  givenCount: number;
}

const DESK_PLAYING = 20;
/** Code for a player who uses no card. Some servers also send it for players who haven't chosen yet. */
const NO_CARD = 1;
/** Room states in which players draw, discard and claim tiles. */
const PLAYING_STATES = ['DealAction', 'OtherAction'];
/** Values of `changeProcess`: players choose tiles to exchange, or the exchange is over. */
const [EXCHANGE_BEGINS, EXCHANGE_OVER] = [1, 4];
/**
 * Converts the server's code for the last move to the table's. Only lists moves whose tile other players can still
 * claim: a discard, and a tile added to a pung.
 */
const CLAIMABLE_MOVES: Record<number, number | undefined> = { 2: OPT_CHU_PAI, 6: OPT_BGANG };

/** Restores the whole table for a player who reconnects. */
export function restoreMessages(model: BattleModel, received: RestoredTable): TableMessage[] {
  const seats = readSeats(received);
  restoreModel(model, received, seats);

  const { room_state: phase, time } = received;
  const hasPlayBegun = PLAYING_STATES.includes(phase);
  const messages = [seatsMessage(model), boardMessage(model, received, seats)];
  // Before the first discard it is nobody's turn, although the restored table highlights the banker.
  if (!hasPlayBegun) messages.push(tableMessage(battle.CHOICE_STARTED, { until: time, isForAll: false }));

  messages.push(
    wonTilesMessage(received, seats),
    trusteesMessage(model),
    paymentHistory(model, received.IOChange),
    ...suitChoices(model, phase, seats),
  );

  // Before the first discard, the player may still have to choose a suit, a bonus card, or tiles to exchange.
  const mustChoose = !hasChosen(model, phase, seats[model.own]!);
  if (mustChoose) messages.push(...phaseMessages(model, phase, time));

  for (const { chair, giveup } of received.player_info) {
    if (giveup) messages.push(tableMessage(battle.PLAYER_GAVE_UP, { seat: chair - 1 }));
  }

  const { isCrazyTime, deal_hzmjs: crazyDraws } = received;
  if (isCrazyTime && crazyDraws.length) messages.push(translateDraws(model, crazyDraws));

  messages.push(...offeredMoves(model, received));
  // What the player's hand waits for only matters once they can discard.
  if (hasPlayBegun) messages.push(tableMessage(battle.OPT_TINGDATA, {}));

  return messages;
}

/** Returns the players' tiles by seat. The server may list the players in any order. */
function readSeats({ player_info: players, room_state: phase }: RestoredTable): RestoredSeat[] {
  return SEATS.map((seat) => {
    const tiles = players.find(({ chair }) => chair === seat + 1)!.player_card_info!;
    const hasGivenTiles = phase === 'ExchangeCards' && tiles.hand.length < FULL_HAND_SIZE;
    return { ...tiles, givenCount: hasGivenTiles ? 3 : 0 };
  });
}

/** Fills the model with the server's data about the hand. */
function restoreModel(model: BattleModel, received: RestoredTable, seats: readonly RestoredSeat[]): void {
  model.join(received.player_info);

  for (const { dbinfo, entrust, leave, redouble, upperlimit } of received.player_info) {
    const player = model.players[model.seatOf(dbinfo!.id)]!;
    player.isEntrusted = entrust === AUTO_PLAY.on;
    player.hasLeft = leave;
    player.redouble = redouble;
    player.upperlimit = upperlimit;
  }

  const { hand, lastAddCard, hu: wins, givenCount } = seats[model.own]!;
  model.banker = model.seatOf(received.banker);
  model.dice = [received.dice_1, received.dice_2];
  // Puts the drawn tile last, as during play. The server may list it anywhere.
  model.hand = hand.toSorted((a, b) => Number(a === lastAddCard) - Number(b === lastAddCard));
  model.hasWon = wins.length > 0;
  // Which tiles the player has given away is no longer known, only their number.
  model.given = Array(givenCount).fill(0);
  model.suitChosenBy = new Set(SEATS.filter((seat) => seats[seat]!.lack > 0));
}

// ---- what players can choose

/** Shows which suits the players have given up, or that the player has chosen one and waits for the others. */
function suitChoices(model: BattleModel, phase: string, seats: readonly RestoredSeat[]): TableMessage[] {
  const haveAllChosen = seats.every(({ lack }) => lack > 0);
  if (haveAllChosen) return [suitsMessage(model, (seat) => seats[seat]!.lack)];

  const hasPlayerChosen = seats[model.own]!.lack > 0;
  const isWaitingForOthers = phase === 'DiscardType' && hasPlayerChosen;
  return isWaitingForOthers ? [suitProgressMessage(model)] : [];
}

/** Whether the player has already made the choice of this phase. True if there is nothing to choose. */
function hasChosen({ players, own }: BattleModel, phase: string, { givenCount, lack }: RestoredSeat): boolean {
  const { redouble, upperlimit } = players[own]!;
  switch (phase) {
    case 'ExchangeCards':
      return givenCount > 0;
    case 'DiscardType':
      return lack > 0;
    case 'Redouble':
      return redouble > NO_CARD;
    case 'UpperLimit':
      return upperlimit > NO_CARD;
    default:
      return true;
  }
}

/** Returns the message that offers the player's possible moves, or an empty list if there are none. */
function offeredMoves(model: BattleModel, received: RestoredTable): TableMessage[] {
  const { tip, time, currentplayer } = received;
  const seconds = battleConnection.secondsUntil(time);
  const hasMoves = tip.length > 0 || (seconds > 0 && mustDiscard(model, received));
  return hasMoves ? offerMoves(model, tip, { isOwnTurn: model.isOwn(currentplayer), seconds }) : [];
}

/**
 * Whether the player has to discard. The server sends no list of moves if discarding is the only one, so this is worked
 * out here. Players who have already won aren't asked; the server discards for them when the time is up.
 */
function mustDiscard(model: BattleModel, { room_state, currentplayer }: RestoredTable): boolean {
  const hasTileToDiscard = model.hand.length % 3 === 2;
  return PLAYING_STATES.includes(room_state) && model.isOwn(currentplayer) && hasTileToDiscard && !model.hasWon;
}

// ---- the tiles

/** The message with the tiles of all seats. */
function boardMessage(model: BattleModel, received: RestoredTable, seats: readonly RestoredSeat[]): TableMessage {
  // Before the first discard it may be nobody's turn.
  const turn = model.seatOf(received.currentplayer);
  const movedCard = seats[turn] && lastMovedCard(received.lastOp, seats[turn]);
  return tableMessage(battle.OPT_RECONECT, {
    deskState: DESK_PLAYING,
    daoState: 0,
    mySite: model.own,
    currJu: 0,
    maxJu: 0,
    zhuangSite: model.banker,
    chupaiSite: turn,
    touzArr: model.dice,
    playerNum: SEATS.length,
    playerData: seats.map((tiles, pSite) => ({ ...tileData(model, pSite, tiles), pSite })),
    operCode: CLAIMABLE_MOVES[received.lastOp] ?? 0,
    pSite: turn,
    operPaiArr: movedCard ? [toTile(movedCard, turn)] : [],
    pai_leavenum: received.wallLen,
    thinkTime: thinkingSince(received.time),
  });
}

/** Returns the tile of the last move. `tiles` are those of the player who has made it. */
function lastMovedCard(lastMove: number, { hand, play_out: discards, lastAddCard }: RestoredSeat): number | undefined {
  // Players who have drawn since then have a surplus tile, so their last discard can't be claimed any more.
  const hasJustDiscarded = CLAIMABLE_MOVES[lastMove] === OPT_CHU_PAI && hand.length % 3 === 1;
  // On some servers, `lastAddCard` is the tile that the player has drawn last, which they may have kept.
  return hasJustDiscarded ? discards.at(-1) : lastAddCard;
}

/**
 * Returns when each seat began to think, by the hall's clock. A time limit that has already passed doesn't belong to
 * this turn, so the list is empty then.
 */
function thinkingSince(until: number): number[] {
  const secondsLeft = battleConnection.secondsUntil(until);
  const now = Math.floor(globalData.getServerTime() / 1000);
  const startTime = now - (THINKING_TIMES.move - secondsLeft);
  return secondsLeft > 0 ? SEATS.map(() => startTime) : [];
}

/** The tiles of a seat: hand, discards and melds. Of the hands, only the player's own is visible. */
function tileData(model: BattleModel, seat: Seat, tiles: RestoredSeat) {
  const isOwn = seat === model.own;
  const meldData = (operCode: number, cards: readonly number[], provider: number, hiddenCount = 0) => ({
    operCode,
    painum: cards.length,
    paiArr: cards.map((card, index) => {
      // The first tile of a claimed meld comes from another player.
      const owner = provider && index === 0 ? model.seatOf(provider) : seat;
      return toTile(card, owner, index < hiddenCount ? COVERED_FLAG : 0);
    }),
  });

  const kongs = tiles.gang.map(({ type, provider, ...received }) => {
    const cards = kongTiles(received);
    // Of a covered kong, only the last tile is visible.
    const hiddenCount = isCovered(type, cards) ? 3 : 0;
    return meldData(KONG_CODES[type]!, cards, provider, hiddenCount);
  });
  const pungs = tiles.pong.map(({ cards, provider }) => meldData(OPT_PENG, cards, provider));

  return {
    handNum: tiles.hand.length + tiles.givenCount,
    showPaiArr: isOwn ? tiles.hand.map((card) => toTile(card, 0)) : [],
    lpaiVal: isOwn ? faceOf(tiles.lastAddCard) : 0,
    lpaiflg: 0,
    dachuArr: tiles.play_out.map((card) => toTile(card, 0)),
    buhuaArr: [],
    cpgArr: [...kongs, ...pungs],
  };
}

/** The message with the tiles that the players have won with. It also says who has given tiles away in the exchange. */
const wonTilesMessage = ({ room_state: phase }: RestoredTable, seats: readonly RestoredSeat[]): TableMessage =>
  tableMessage(battle.Reconect_SELF, {
    changeProcess: phase === 'ExchangeCards' ? EXCHANGE_BEGINS : EXCHANGE_OVER,
    playerData: seats.map(({ hu: wins, givenCount }) => ({
      kouPai: Number(givenCount > 0),
      huNum: wins.length,
      paiArr: wins.map(({ huCard, iscopy }) => ({ paiValu: faceOf(huCard), huSite: 0, isMorehu: Number(iscopy) })),
    })),
  });
