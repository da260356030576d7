import { expect, test } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { showPerson } from './showPlayer.ts';

test('shows known player data at once, so that lists can be drawn as soon as their rows are filled', () => {
  const name = new Node().addComponent(Label);
  const head = new Node().addComponent(Sprite);
  void showPerson({ name: '阿福', head: 'art://face-02', vip_level: 0 }, { name, head });
  expect([name.text, head.picture?.address]).toEqual(['阿福', 'art://face-02']);
});
