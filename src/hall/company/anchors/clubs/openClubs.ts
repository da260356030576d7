import { successOrShowFailure } from '../../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../../core/tools/withWaitingOverlay.ts';
import { hub } from '../../../../hub.ts';
import { openForm } from '../../../../ui/forms/showForm.ts';

/**
 * Opens the list of clubs with its current state. Returns false if the request failed; the player has already seen an
 * error.
 */
export async function openClubs(): Promise<boolean> {
  const reply = successOrShowFailure(await withWaitingOverlay(hub.fansClubHelper.getFansClubList()));
  if (reply) await openForm('uiAnchorFansClub', reply.fanclub_list);
  return !!reply;
}
