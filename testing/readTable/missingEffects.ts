import type { Table } from '../../src/table/table.ts';
import { effectsOf } from './effects.ts';
import type { KnownSeat } from './KnownSeat.ts';
import type { SentMessage } from './SentMessages.ts';
import { MIDDLE, type Sight } from './Sights.ts';

/**
 * Maximum time from a message until its effects appear, in milliseconds. Effects of moves wait until earlier moves have
 * been shown. Messages of the hall, whose id is 0, are about results, which also wait until a great hand has been
 * celebrated.
 */
const MAX_DELAY = { move: 5000, result: 20_000 };

/** Lists what players haven't seen, or only at another seat, although the server has reported a move or an event. */
export function missingEffects(
  messages: readonly SentMessage[],
  sights: readonly Sight[],
  seats: readonly KnownSeat[],
  viewerUid: number,
  calls: Table['calls'] = {},
): string[] {
  // Sights that were already matched with a message, because each one is the effect of a single message.
  const explained = new Set<Sight>();

  return messages.flatMap((message) => {
    const maxDelay = message.id ? MAX_DELAY.move : MAX_DELAY.result;
    const expected = effectsOf(message, viewerUid, calls[message.id]);
    return expected.flatMap(({ look, seat: seatNumber, isForOthers }) => {
      const seat = seats[seatNumber ?? MIDDLE];
      if (isForOthers && seat?.position === 0) return [];

      const isAtPlace = ({ position }: Sight) => seatNumber === undefined || position === (seat?.position ?? MIDDLE);
      const isInTime = ({ at: time }: Sight) => time >= message.at && time < message.at + maxDelay;
      const effect = sights.find(
        (sight) => sight.look.includes(look) && isInTime(sight) && isAtPlace(sight) && !explained.has(sight),
      );
      if (effect) {
        explained.add(effect);
        return [];
      }

      const place = seat ? ` at the seat of ${seat.label}` : '';
      return `after the message ${message.name}, ${look} should appear${place}`;
    });
  });
}

/** Lists the windows next to the table that haven't shown anything. */
export function emptySideWindows(sights: readonly Sight[], names: Table['sideWindows'] = []): string[] {
  const emptyWindows = names.filter((name) => !sights.some(({ path }) => path.startsWith(name)));
  return emptyWindows.map((name) => `the window ${name} next to the table is empty`);
}
