import { covered } from '../../../core/tools/covered.ts';
import { hub } from '../../../hub.ts';
import type { UserChange } from '../../../services/player/UserService.ts';

/** Name, portrait or sex, as the player wants it. The reply also when it is a refusal. */
export const changeOwn = (change: UserChange) => covered(hub.userManager.setUserBaseInfo(change));
