/*
 * Checks that the client has a picture or model for each item and dress in the tables that it
 * needs to draw. Both tests collect the addresses that find nothing, so that a failure lists them.
 * The imports without names run only for their side effects.
 */
import { expect, test } from 'vitest';
import { kOrnamentType } from '../src/core/constants/dress.ts';
import { findAsset } from '../src/engine/assets/assets.ts';
import { findPicture } from '../src/engine/assets/pictures.ts';
import '../src/hall/me/settings/stylePictures.ts';
import '../src/table/desk/deskModels.ts';
import { itemDress } from './tables/itemDress.ts';
import { itemList } from './tables/itemList.ts';
import './tables.ts';

test('the client has a model for every desk skin', () => {
  const desks = itemDress.rows.filter(({ dressType }) => dressType === kOrnamentType.DESKTOP);
  const missing = desks.filter(({ dressPrefab }) => !findAsset('prefab', `ab_effect://desk_model/${dressPrefab}`));
  expect(missing.map(({ dressPrefab }) => dressPrefab)).toEqual([]);
  // Without a lower bound, an empty list of desks would also pass the check above.
  expect(desks.length).toBeGreaterThan(3);
});

test('the client can draw every style of items and skins', () => {
  // Takes every column, so a style address is found wherever it stands in a row.
  const addresses = [...itemList.rows, ...itemDress.rows].flatMap((row) => Object.values(row)).map(String);
  const styles = addresses.filter((address) => address.startsWith('style://'));
  expect(styles.filter((address) => !findPicture(address))).toEqual([]);
  expect(styles.length).toBeGreaterThan(10);
});
