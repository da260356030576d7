import { SharePointType } from '../../src/net/share/SharePointType.ts';
import type { TableRows } from '../resources.ts';

/** The places in the game that players of the mini-game can share from. All of them have the same pictures and titles. */
export const SharePoint: TableRows<'SharePoint'> = {
  id: 'id',
  rows: Object.values(SharePointType).map((id) => ({ id, image_id: [1], title_id: [1, 2] })),
};
