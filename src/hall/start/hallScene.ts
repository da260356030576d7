import { app } from '../../engine/app.ts';
import { HallNode } from '../../net/scenes/HallNode.ts';
import { colorBackdrop, screen, text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { eveningScene } from './scenery.ts';

const HEALTH_TEXTS = [
  '健康游戏忠告',
  '抵制不良游戏，拒绝盗版游戏。注意自我保护，谨防受骗上当。',
  '适度游戏益脑，沉迷游戏伤身。合理安排时间，享受健康生活。',
];

const healthNotice = screen(
  {
    night: colorBackdrop('#120A26'),
    head: text(HEALTH_TEXTS[0], { font: 'title', fontSize: 44, color: INK.sum, at: [0, 90] }),
    first: text(HEALTH_TEXTS[1], { fontSize: 26, color: INK.cream, at: [0, 0] }),
    second: text(HEALTH_TEXTS[2], { fontSize: 26, color: INK.cream, at: [0, -50] }),
  },
  { hidden: true },
);

/** Shows or hides the backdrop of the login screen. It is hidden behind the hall, where nobody could see it. */
export function showBackdrop(isVisible: boolean): void {
  const backdrop = app.scene.canvas.child(HallNode.BACKDROP);
  if (backdrop) backdrop.active = isVisible;
}

/** Scene for everything except the game tables: backdrop and health notice, with the windows on top. */
app.registerScene('hall', {
  fill(_root, canvas) {
    buildNode(eveningScene(), HallNode.BACKDROP, canvas);
    buildNode(screen({}, { hidden: true }), HallNode.COVER, canvas);
    buildNode(screen({}, { hidden: true }), HallNode.GROUND, canvas);
    buildNode(healthNotice, HallNode.HEALTH_NOTICE, canvas);
  },
});
