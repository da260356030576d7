import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { DIALECT_VOICE, STANDARD_VOICE, voicesOf } from './voices.ts';

const GAME = 4041;

test.each([
  [{}, true, DIALECT_VOICE],
  [{ [GAME]: 0 }, true, DIALECT_VOICE],
  [{ [GAME]: 0 }, false, STANDARD_VOICE],
  [{ [GAME]: 101 }, true, 101],
])(
  'with the chosen voices %o and the dialect preference %o, the player has voice %i',
  (used_voice, prefersDialect, used) => {
    D.voice = { 101: { voiceid: 101, gameid: GAME, dressId: 700_101, type: [2, 1] } };
    expect(voicesOf({ game: GAME, hasDialect: true, prefersDialect, voicePack: 0 }, { used_voice }).used).toBe(used);
  },
);
