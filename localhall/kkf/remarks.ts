import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { SKIN, WILD } from '../../src/variants/kkf/layingAside.ts';
import { COMMENTED_EVENTS, type CommentedEvent } from '../../src/variants/kkf/streamerComments.ts';
import { hasTopPattern } from './kinds.ts';

const DRAGON = 5;

/** Returns what a streamer's voice says about a tile that is discarded or laid aside. */
export function remarkOnTile(code: number, value: number, isSkin: boolean): CommentedEvent | undefined {
  if (code === WILD) return 'wildAside';
  if (code === SKIN) return value === DRAGON ? 'dragonAside' : 'skinAside';
  if (code !== Opt_Enum_MJ.OPT_CHU_PAI || !isSkin) return undefined;
  return value === DRAGON ? 'dragonOut' : 'skinOut';
}

/** Returns what a streamer's voice says about a win. */
export function remarkOnWin(kinds: readonly { name: string }[], isOwnDraw: boolean): CommentedEvent {
  const known = kinds.find(({ name }) => name in COMMENTED_EVENTS);
  if (known) return known.name as CommentedEvent;
  if (hasTopPattern(kinds)) return 'jinding';
  return isOwnDraw ? 'zimo' : 'hu';
}
