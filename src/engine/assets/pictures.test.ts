import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { missingAssets } from './missingAssets.ts';
import { findAtlas, pictureAt, registerPictures } from './pictures.ts';

registerPictures({
  'test_res://icon/coin': 'art://item-coin',
  'test_res://plain': { width: 30, height: 20, source: () => {} },
  'test_vip://*': (level) => (Number(level) <= 10 ? `art://vip-${level}` : null),
  'test_res://faces/*': (name) => (name === 'none' ? null : `art://face-${name.padStart(2, '0')}`),
});

test.each<[string, object | null]>([
  ['test_res://icon/coin', { address: 'art://item-coin', width: 128, source: '/art/item-coin.svg' }],
  ['test_res://icon/coin/spriteFrame', { address: 'art://item-coin' }],
  ['test_res://plain', { address: 'test_res://plain', width: 30, height: 20 }],
  ['test_vip://3', { source: '/art/vip-3.svg', width: 152 }],
  ['test_vip://11', null],
  ['art://hall-night', { source: '/art/hall-night.webp', width: 1600, height: 960 }],
  ['art://nothing-like-it', null],
])('finds the picture at %s, or reports it as missing', (address, picture) => {
  if (picture) expect(pictureAt(address)).toMatchObject(picture);
  else expect(pictureAt(address)).toBeNull();
  expect(missingAssets.has(`picture ${address}`)).toBe(!picture);
});

test('a picture refers to its atlas, so that another frame of it can be shown', () => {
  const face = findAtlas('test_res://faces')!.frame('1')!;
  expect(face.source).toBe('/art/face-01.svg');
  expect(face.atlas!.frame('12')!.source).toBe('/art/face-12.svg');
  expect(face.atlas!.frame('none')).toBeNull();
  expect(findAtlas('test_res://nowhere')).toBeNull();
});

test('every drawing is registered with its size', () => {
  const wrong = readdirSync('art', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.svg'))
    .filter((file) => {
      // Height must directly follow width in the file; otherwise nothing matches and the test
      // throws.
      const [, width, height] = readFileSync(`art/${file}`, 'utf8').match(/width="([\d.]+)" height="([\d.]+)"/)!;
      const picture = pictureAt(`art://${file.slice(0, -4).replaceAll('\\', '/')}`);
      return picture?.width !== Number(width) || picture.height !== Number(height);
    });
  expect(wrong).toEqual([]);
});
