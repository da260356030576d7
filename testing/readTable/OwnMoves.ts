import type { Desk } from '../../localhall/Desk.ts';
import { chooseForAbsent } from '../../localhall/mahjong/ComputerPlayer.ts';
import type { Hand } from '../../localhall/mahjong/Hand.ts';
import type { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { readyOptions } from '../../localhall/mahjong/readyOptions.ts';
import { tableClient } from '../../src/core/state/openTable.ts';
import { sum } from '../../src/core/tools/sum.ts';
import { app } from '../../src/engine/app.ts';
import type { Node } from '../../src/engine/Node.ts';
import { Sprite } from '../../src/engine/widgets/Sprite.ts';
import { hub } from '../../src/hub.ts';
import { isGivenUp } from '../../src/table/board/Board.ts';
import { mjClientBase } from '../../src/table/client/mjClientBase.ts';
import type { Offer, Option } from '../../src/table/client/offer.ts';
import { Opt_Enum_MJ as Code } from '../../src/table/protocol/codes.ts';
import { ascending, markedValues, ordinaryTiles } from './KnownSeat.ts';
import { difference } from './looks.ts';
import type { SentMessages } from './SentMessages.ts';
import { tilePictures } from './tilePictures.ts';

/** Names of the buttons for the moves that all games share. */
const BUTTONS: Readonly<Record<number, string>> = {
  [Code.OPT_GUO]: 'guo',
  [Code.OPT_CHI]: 'chi',
  [Code.OPT_PENG]: 'peng',
  [Code.OPT_MGANG]: 'gang',
  [Code.OPT_AGANG]: 'gang',
  [Code.OPT_BGANG]: 'gang',
  [Code.OPT_HU]: 'hu',
};
/** Some games call a kong differently. */
const KONG_BUTTONS = ['gang', 'bu'];
const BUTTON_PATH = 'art://tiles/op-';
/** Value of `cmd_506` that switches auto-play off. */
const AUTO_PLAY_OFF = 0;
/** How long an offer is open before it is read and answered, in seconds. */
const READING_TIME = 0.5;

/**
 * Makes the player's moves, as auto-play would choose them, and compares the offered ones with those that the server
 * allows.
 */
export class OwnMoves {
  readonly differences: string[] = [];
  private secondsOpen = 0;
  readonly stop = app.frameEnd.on((seconds) => this.watch(seconds));

  constructor(
    private readonly desk: Desk,
    private readonly viewerUid: number,
    private readonly messages: SentMessages,
  ) {
    // The time for a question before the first turn may have run out, which switches auto-play on.
    const client = tableClient(mjClientBase);
    if (client.data.trusteeshipState) client.cmd_506(AUTO_PLAY_OFF);
  }

  private watch(seconds: number): void {
    const { offer: openOffer, data } = tableClient(mjClientBase);
    this.secondsOpen = openOffer.isOpen ? this.secondsOpen + seconds : 0;
    if (this.secondsOpen < READING_TIME) return;

    const hand = (this.desk.game as MahjongDesk | undefined)?.hand;
    const seat = this.desk.players.indexOf(this.viewerUid);
    // The server may just have received the answer, for example because another player has won.
    if (!hand?.openChoices.has(seat)) return;

    this.secondsOpen = 0;
    const { optArr: options } = this.messages.latest('OPT_OPERLIST') as Offer;
    const isAutomatic = !!data.autoAnswer(options);
    if (!isAutomatic) this.differences.push(...differencesInButtons(options), ...differencesInHandTiles(hand, seat));

    const { code, tiles } = chooseForAbsent(hand, seat);
    const valuesOf = ({ paiArr }: Option) => paiArr.map(({ paiVal }) => paiVal).join();
    const sameMoves = options.filter(({ operCode }) => operCode === code);
    openOffer.answer(sameMoves.find((option) => valuesOf(option) === tiles.join()) ?? sameMoves[0]!);
  }
}

/** Compares for which kinds of moves there are buttons. Moves that only one game has aren't compared. */
function differencesInButtons(options: readonly Option[]): string[] {
  const panel = hub.uiManager.get_loaded_ui('UiGameOper')?.node;
  const shown = panel?.activeInTree ? buttonsIn(panel.child('root@')!) : [];
  const offered = [...new Set(options.flatMap(({ operCode }) => BUTTONS[operCode] ?? []))];
  const missing = offered.filter((name) => !shown.includes(name));

  const hasOtherMoves = options.some(({ operCode }) => operCode !== Code.OPT_CHU_PAI && !BUTTONS[operCode]);
  const surplus = hasOtherMoves ? [] : shown.filter((name) => !offered.includes(name));
  return [...difference('missing buttons', missing, []), ...difference('surplus buttons', surplus, [])];
}

function buttonsIn(node: Node): string[] {
  const names: string[] = [];
  node.walk((child) => {
    const address = child.component(Sprite)?.picture?.address;
    if (!address?.startsWith(BUTTON_PATH)) return;
    const name = address.slice(BUTTON_PATH.length);
    names.push(KONG_BUTTONS.includes(name) ? 'gang' : name);
  });
  return names;
}

/** Compares which tiles of the player's hand are dimmed, and which are marked because the hand is ready without them. */
function differencesInHandTiles(hand: Hand, seat: number): string[] {
  const choices = hand.openChoices.get(seat)!;
  const discards = choices.flatMap(({ code, tiles }) => (code === Code.OPT_CHU_PAI ? tiles : []));
  if (!discards.length) return [];

  const ownTiles = tilePictures().filter(({ isOwn, value }) => isOwn && ordinaryTiles([value]).length > 0);
  const valuesOf = (tiles: typeof ownTiles) => ascending([...new Set(tiles.map(({ value }) => value))]);
  const playable = ownTiles.filter(({ value }) => discards.includes(value));
  const barred = ownTiles.filter((tile) => !playable.includes(tile));
  // Tiles that can't be played are dimmed or marked. Those of a suit that the player has given up are always both.
  const ownSeat = hand.board.seats[seat]!;
  const hasGivenUpSuit = ownSeat.givenUpSuit > 0;
  const wronglyDimmed = hasGivenUpSuit ? [] : valuesOf(playable.filter(({ isDimmed }) => isDimmed));
  const wronglyLit = hasGivenUpSuit ? [] : valuesOf(barred.filter(({ isDimmed, marks }) => !isDimmed && !marks.length));
  const givenUp = ownTiles.filter(({ value }) => isGivenUp(ownSeat, { value, flag: 0 }));
  const unclearTiles = valuesOf(givenUp.filter(({ isDimmed, marks }) => !isDimmed || !marks.length));

  // A player who can win or declare a ready hand gets no advice about other discards.
  const hasBetterMove = choices.some(({ code }) => code === Code.OPT_HU || code === Code.OPT_BAOTING);
  const options = hasBetterMove ? [] : readyOptions(hand, seat);
  const unmarkedAmong = (discards: readonly ReadyOption[], name?: string) => {
    const values = discards.map(({ chuPai }) => chuPai);
    // Special tiles have their own mark instead.
    const isSpecial = (value: number) => markedValues(hand).includes(value);
    const isUnmarked = ({ value, marks }: (typeof ownTiles)[0]) =>
      name && !isSpecial(value) ? !marks.includes(name) : !marks.length;
    return valuesOf(ownTiles.filter((tile) => values.includes(tile.value) && isUnmarked(tile)));
  };
  const tilesLeft = ({ paiArr }: ReadyOption) => sum(paiArr.map(({ leavenum }) => leavenum));
  return [
    ...difference('playable tiles that look barred', wronglyDimmed, []),
    ...difference('barred tiles that look playable', wronglyLit, []),
    ...difference('tiles of the given-up suit that look like others', unclearTiles, []),
    ...difference('tiles without advice', unmarkedAmong(options), []),
    ...difference(
      'discards that leave the most tiles, but have no mark for that',
      unmarkedAmong(bestOf(options, tilesLeft), 'most'),
      [],
    ),
  ];
}

type ReadyOption = ReturnType<typeof readyOptions>[number];

/** Returns the options with the highest score, or none if all are equally good. */
function bestOf(options: readonly ReadyOption[], scoreOf: (option: ReadyOption) => number): ReadyOption[] {
  const highestScore = Math.max(...options.map(scoreOf));
  const best = options.filter((option) => scoreOf(option) === highestScore);
  return best.length < options.length ? best : [];
}
