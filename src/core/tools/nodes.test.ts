/*
 * Checks how fields are collected from node names across a tree, and how a background is scaled to
 * its parent.
 */
import { expect, test } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { autoBind, FieldOwner, resetScaleToParentNode } from './nodes.ts';

test('binds nodes and components by their names', () => {
  const root = new Node('root@');
  const icon = root.add(new Node('box')).add(new Node('icon@Sprite')).addComponent(Sprite);
  root.add(new Node('cost@Sprite'));
  root.add(new Node('@Sprite'));
  expect(autoBind(root, {})).toEqual({ root, icon, cost: null });
});

test('leaves out fields that an element keeps to itself', () => {
  const root = new Node();
  const tag = root.add(new Node('tag@'));
  tag.addComponent(FieldOwner);
  const icon = tag.add(new Node('icon@'));
  expect(autoBind(root, {})).toEqual({ tag });
  // Only children are checked for a `FieldOwner`, so an element used as the root does bind its own
  // fields.
  expect(autoBind(tag.copy(), {})).toHaveProperty('icon');
  expect(autoBind(tag, {})).toEqual({ tag, icon });
});

// With a design size of 1280 × 720, the larger ratio wins: 2560 / 1280 = 2 and 1080 / 720 = 1.5.
test.each([
  [2560, 720, 2],
  [640, 1080, 1.5],
])('scales a background to cover a parent of %d × %d', (width, height, scale) => {
  const parent = new Node();
  transformOf(parent).setSize(width, height);
  const node = parent.add(new Node());
  resetScaleToParentNode(node);
  expect(node.scale).toEqual({ x: scale, y: scale, z: 1 });
});
