import { coinRoomRow } from '../../localhall/coinRoomRow.ts';
import type { Desk } from '../../localhall/Desk.ts';
import type { HallServer } from '../../localhall/HallServer.ts';
import type { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { globalData } from '../../src/core/state/GlobalData.ts';
import type { common } from '../../src/table/protocol/common.ts';
import type { MessageOf } from '../../src/table/protocol/TableMessages.ts';
import { ascending, knownSeats } from './KnownSeat.ts';
import { difference } from './looks.ts';
import { emptySideWindows, missingEffects } from './missingEffects.ts';
import { inventedNumbers } from './numbers.ts';
import { OwnMoves } from './OwnMoves.ts';
import { SentMessages } from './SentMessages.ts';
import { ShownEvents } from './ShownEvents.ts';
import { Sights } from './Sights.ts';
import { readWaits } from './waits.ts';

/**
 * Compares what the player sees in a hand of mahjong with what the server has sent. Must be created before the player
 * sits down.
 */
export class WatchedHand {
  private readonly messages: SentMessages;
  private readonly sights = new Sights();
  private events?: ShownEvents;
  private moves?: OwnMoves;

  constructor(
    hall: HallServer,
    private readonly viewerUid: number,
  ) {
    this.messages = new SentMessages(hall, viewerUid);
  }

  /** Must be called at the first turn. Makes the player's moves from then on. */
  play(desk: Desk): void {
    this.events = new ShownEvents(desk, this.viewerUid);
    this.moves = new OwnMoves(desk, this.viewerUid, this.messages);
  }

  /** Compares how many tiles are left of those that the player's hand waits for. */
  findDifferencesInWaits(): string[] {
    const latestList = this.messages.latest('OPT_TINGDATA') as MessageOf<typeof common.OPT_TINGDATA> | undefined;
    const sentWaits = latestList?.tingArr.find(({ chuPai: discard }) => discard === 0)?.paiArr;
    if (!sentWaits) return [];

    const shownCounts = readWaits().map(({ tilesLeft }) => tilesLeft);
    const sentCounts = sentWaits.map(({ leavenum }) => leavenum);
    return shownCounts.length
      ? difference('tiles left to wait for', ascending(shownCounts), ascending(sentCounts))
      : [];
  }

  stop(): void {
    for (const part of [this.messages, this.sights, this.events, this.moves]) part?.stop();
  }

  /** Lists what the player has missed or seen differently during the hand. Must be called after the hand. */
  findDifferences(desk: Desk, hand: MahjongDesk['hand']): string[] {
    const messages = this.messages.all;
    const sights = this.sights.all;
    const seats = knownSeats(desk, hand, this.viewerUid);
    const table = globalData.getMjconfig()?.table;
    const names = seats.map(({ name }) => name);
    const roomNumbers = Object.values(coinRoomRow(desk.room)).filter((value) => typeof value === 'number');

    return [
      ...this.events!.findDifferences(),
      ...this.moves!.differences,
      ...missingEffects(messages, sights, seats, this.viewerUid, table?.calls),
      ...emptySideWindows(sights, table?.sideWindows),
      ...inventedNumbers(messages, sights, names, roomNumbers),
    ];
  }
}
