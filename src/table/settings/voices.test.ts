/*
 * Checks the order in which `voicesOf` picks the voice in use: a choice for the game comes first,
 * then the preference for dialect, then the standard voice.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { DIALECT_VOICE, STANDARD_VOICE, voicesOf } from './voices.ts';

const GAME = 4041;

test.each([
  ['a player who has never chosen a voice but prefers dialect hears dialect', {}, true, DIALECT_VOICE],
  [
    'a player whose choice of a voice is empty and who prefers dialect hears dialect',
    { [GAME]: 0 },
    true,
    DIALECT_VOICE,
  ],
  ['a player who doesn’t prefer dialect hears the standard voice', { [GAME]: 0 }, false, STANDARD_VOICE],
  ['a player who has chosen a voice for the game hears that voice', { [GAME]: 101 }, true, 101],
])('%s', (_, used_voice, prefersDialect, used) => {
  // With `voicePack` 0, this voice doesn't count as equipped, so only `used_voice` can select 101.
  D.voice = { 101: { voiceid: 101, gameid: GAME, dressId: 700_101, type: [2, 1] } };
  expect(voicesOf({ game: GAME, hasDialect: true, prefersDialect, voicePack: 0 }, { used_voice }).used).toBe(used);
});
