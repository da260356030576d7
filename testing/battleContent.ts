import { pack, unpack } from '../src/battleroom/net/frames.ts';
import type { BattleContent, BattleDraft, BattleMessageName } from '../src/battleroom/net/schema.ts';

/** Returns a message of the battle rooms as the client receives it. Fields that `draft` leaves out are empty. */
export const battleContent = <Name extends BattleMessageName>(name: Name, draft: BattleDraft<Name>) =>
  unpack(pack(name, draft))!.message as BattleContent<Name>;
