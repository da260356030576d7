import type { Table } from '../../src/table/table.ts';
import { effectsOf } from './effects.ts';
import type { KnownSeat } from './KnownSeat.ts';
import type { SentMessage } from './SentMessages.ts';
import { MIDDLE, type Sight } from './Sights.ts';

/**
 * How long after a message its effects appear at the latest, in milliseconds, because earlier moves are shown first.
 * Messages of the hall, which have no id here, are about results. These are shown after great hands were celebrated.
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
  // Each sight is the effect of one message only.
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
