import { app } from './engine/app.ts';
import { Node } from './engine/Node.ts';
import { Label } from './engine/widgets/Label.ts';
import { Sprite } from './engine/widgets/Sprite.ts';
import { sizeOf } from './engine/widgets/UITransform.ts';
import { buttonPlate, closeDisc } from './ui/kit/skins/buttons.ts';
import { windowFrame, titleBar } from './ui/kit/skins/panels.ts';

export function boot(): void {
  const c = app.scene.canvas;
  const w = c.add(new Node('w'));
  sizeOf(w).setSize(900, 560);
  w.addComponent(Sprite, { kind: 'nine', picture: windowFrame() });
  const t = w.add(new Node('t')).setPosition(0, 280 - 37);
  t.addComponent(Sprite).showFull(titleBar(900, 84));
  t.add(new Node('x')).addComponent(Label, { text: '邮件', font: 'title', size: 42, colors: ['#FFFDE8', '#FFE27A', '#FFB92E', '#F08A1A'], outline: '#5E0B18', outlineWidth: 8, shadow: '#4a0612', spacing: 4 });
  w.add(new Node('c')).setPosition(430, 260).addComponent(Sprite).showFull(closeDisc());
  ['gold', 'jade', 'red', 'blue', 'paper', 'off'].forEach((k, i) => {
    const b = w.add(new Node('b')).setPosition(-300 + (i % 3) * 220, 100 - Math.floor(i / 3) * 100);
    sizeOf(b).setSize(200, 66);
    b.addComponent(Sprite, { kind: 'nine', picture: buttonPlate(k as 'gold', 66) });
    b.add(new Node('l')).setPosition(0, 4).addComponent(Label, { text: '领取附件', font: 'title', size: 29, outline: '#8E3C06', outlineWidth: 6, shadow: '#8E3C06' });
  });
  const p = w.add(new Node('p')).setPosition(0, -140);
  sizeOf(p).setSize(700, 10);
  p.addComponent(Label, { text: '花灯初上，好友满座。感谢您一路相伴，今晚特为您备下一份登录礼，请在有效期内领取。VIP 6 级 1234', fit: 'wrap', align: 'left', color: '#43190F' });
}
