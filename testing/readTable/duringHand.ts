import { coinRoomRow } from '../../localhall/coinRoomRow.ts';
import type { Desk } from '../../localhall/Desk.ts';
import type { Hand } from '../../localhall/mahjong/Hand.ts';
import { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { readyOptions } from '../../localhall/mahjong/readyOptions.ts';
import type { Node } from '../../src/engine/Node.ts';
import { Sprite } from '../../src/engine/widgets/Sprite.ts';
import { handOf } from '../../src/table/board/Board.ts';
import { formatAmount } from '../../src/table/coins/amounts.ts';
import { serverGame } from '../serverGame.ts';
import { differencesOnCompass } from './compass.ts';
import { ascending, type KnownSeat, knownSeats, ordinaryTiles } from './KnownSeat.ts';
import { canvas, difference, looksIn, unmarkedTiles } from './looks.ts';
import { differencesInTilePictures, tilePictures } from './tilePictures.ts';
import { readWaits, type Wait } from './waits.ts';

/** Marks that aren't compared, because they don't belong to the hand. This one shows that a player is disconnected. */
const OTHER_MARKS = ['offline'];

/**
 * Lists what a player reads wrongly next to the tiles while a hand is being played: whose names, balances, marks and
 * multipliers are shown where, whose turn it is, what the player's hand waits for, and how many tiles are left. The
 * client shows each move a little later than the server makes it, so some things may only be right after a moment.
 */
export function differencesDuringHand(desk: Desk, viewerUid: number): string[] {
  const { hand } = serverGame(desk, MahjongDesk)!;
  const seats = knownSeats(desk, hand, viewerUid);
  const ownSeat = desk.players.indexOf(viewerUid);
  const isPlaying = hand.isActive(ownSeat);
  // The light that shows whose turn it is moves when a player draws. After other moves, it may follow later.
  const isTurnShown = hand.openChoices.has(hand.turn) && hand.lastMove.operCode === 0;

  return [
    ...difference('room', looksIn(roomPanel()?.child('lb_rule@Label')).texts, [roomNameOf(desk.room)]),
    ...seats.flatMap((seat) => differencesAtPanel(seat)),
    ...(isTurnShown ? seats.flatMap((seat) => differencesInLight(seat, hand.turn)) : []),
    ...differencesOnCompass(hand, seats, isTurnShown),
    ...differencesInWildTiles(hand),
    ...differencesInTilePictures(hand, seats),
    ...(isPlaying ? differencesInOwnHand(hand, ownSeat) : []),
  ];
}

/** The panel with the name of the room, in the upper left corner. */
const roomPanel = () => canvas().children.flatMap((window) => window.child('roomInfo@') ?? [])[0];

/** Returns the name of a coin room, which begins with that of the game. */
export function roomNameOf(room: number): string {
  const { rulename, roomname } = coinRoomRow(room);
  return `${rulename} ${roomname}`;
}

function panelAt(position: number): Node {
  const panels = canvas().children.find(({ name }) => /^uiGame(hunancs)?User$/i.test(name))!;
  return panels.child(`seat${position}`)!;
}

const differencesInLight = ({ seat, position, label }: KnownSeat, turn: number) =>
  difference(`light of ${label}`, panelAt(position).child('light@')!.active, turn === seat);

/** Text of the badge with a player's place in the game's ranking, which doesn't depend on the hand. */
const RANKING_PLACE = /^第\d+名$/;

function differencesAtPanel(seat: KnownSeat): string[] {
  const { position, label } = seat;
  const panel = panelAt(position);

  const vipBadge = panel.child('sprVip@Sprite');
  const balance = looksIn(panel.child('purse@')).texts;
  // Badges with a picture and a number are cards. All others are texts.
  const badges = panel.child('badges@')!.children;
  const cardCounts = badges.flatMap((badge) => looksIn(badge.child('count')).texts);
  const texts = badges.flatMap((badge) => (badge.child('count') ? [] : looksIn(badge).texts));
  const words = texts.filter((text) => !RANKING_PLACE.test(text));
  const marks = looksIn(panel).marks.filter((mark) => !OTHER_MARKS.includes(mark));

  return [
    ...difference(`name of ${label}`, looksIn(panel.child('lb_name@Label')).texts, [seat.name]),
    ...difference(
      `VIP badge of ${label}`,
      vipBadge?.active ? vipBadge.component(Sprite)?.picture?.address : undefined,
      seat.vipBadge,
    ),
    ...difference(`balance of ${label}`, balance, [formatAmount(seat.balance)]),
    ...difference(`badges of ${label}`, numbersIn(words), seat.badgeNumbers),
    ...difference(`cards of ${label}`, numbersIn(cardCounts), seat.cardCounts),
    ...difference(`marks of ${label}`, marks.sort(), seat.marks.sort()),
  ];
}

/** What players have raised the stake by, where their badge shows it in words. */
const RAISES_IN_WORDS: Record<string, number | undefined> = { 坐庄: 1, 卖一: 1, 卖二: 2, 卖三: 3, 卖四: 4 };

/** Returns the numbers in these texts. */
const numbersIn = (texts: readonly string[]) =>
  ascending(texts.flatMap((text) => RAISES_IN_WORDS[text] ?? (text.match(/\d+/g) ?? []).map(Number)));

/** Wild tiles are shown in a corner if a tile was turned up to determine them. */
function differencesInWildTiles({ board, turnedUpValues }: Hand): string[] {
  if (!turnedUpValues.length) return [];
  const { tiles } = looksIn(canvas());
  const shownWildTiles = board.wild.filter((value) => tiles.includes(value));
  return [
    ...difference('wild tiles', shownWildTiles, board.wild),
    ...difference('flat tiles without a mark', unmarkedTiles(canvas(), board.wild), []),
  ];
}

/** Compares how many tiles stand, and which tiles the hand waits for, with the worth of each. */
function differencesInOwnHand(hand: Hand, seat: number): string[] {
  const { seats } = hand.board;
  const closedTiles = handOf(seats[seat]!).filter(({ facing }) => facing !== 'up');
  // In the game for two, a player who has declared a ready hand sees the opponent's tiles, which still stand.
  const standingTiles = tilePictures().filter(({ isOwn, isStanding }) => isOwn && isStanding);
  const wrongTiles = seats.length > 2 ? difference('standing tiles', standingTiles.length, closedTiles.length) : [];
  const isAsked = hand.openChoices.has(seat);
  if (isAsked) return wrongTiles;

  const [option] = readyOptions(hand, seat);
  const knownWaits = (option?.paiArr ?? []).map(({ paiVal, paiBeiShu }) => ({ tile: paiVal, worth: paiBeiShu }));
  // Treasures change the worth of a win. The list only follows with the next discard.
  const hasTreasures = 'treasureMultiplier' in hand;
  const describe = ({ tile, worth }: Omit<Wait, 'tilesLeft'>) => [
    ordinaryTiles([tile])[0] ?? 0,
    ...(hasTreasures ? [] : [worth]),
  ];
  return [...wrongTiles, ...difference('waits', readWaits().map(describe).sort(), knownWaits.map(describe).sort())];
}
