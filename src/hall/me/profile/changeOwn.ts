import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { hub } from '../../../hub.ts';
import type { ProfileEdit } from '../../../services/player/UserService.ts';

/** Changes the player's name, portrait or sex. Returns the response even if the server refuses the change. */
export const changeProfile = (change: ProfileEdit) => withWaitingOverlay(hub.userManager.setUserBaseInfo(change));
