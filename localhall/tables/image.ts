import type { TableRows } from '../resources.ts';

/** Pictures for shared cards. Without an address, the platform takes a picture of the screen. */
export const image: TableRows<'image'> = {
  id: 'id',
  rows: [{ id: 1, image_url: '', image_number: '' }],
};
