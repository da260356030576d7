import { covered } from '../../../../core/tools/covered.ts';
import { hub } from '../../../../hub.ts';
import { doneOrAlwaysTold } from '../../../../services/shared/replies.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';

/** Brings up the clubs as they are now. False when nobody knows, which the player has heard then. */
export async function openClubs(): Promise<boolean> {
  const reply = doneOrAlwaysTold(await covered(hub.fansClubHelper.getFansClubList()));
  if (reply) await showForm('uiAnchorFansClub', reply.fanclub_list);
  return !!reply;
}
