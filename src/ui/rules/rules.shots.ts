/*
 * Sets up sample scenes of the rule window and of the two activity pages, one for each entry in
 * `shots`. Rule windows are opened by name, whereas `showPage` builds a page by hand inside a
 * dialog of matching size.
 */
import { openForm } from '../../demo/shots.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import type { UiFrmBase } from '../forms/UiFrmBase.ts';
import { dialog } from '../kit/elements/dialog.ts';
import { buildNode } from '../kit/layout.ts';
import { PAGE_SIZE } from './activityPage.ts';

const line = '血战到底采用一百零八张牌，四人对局，缺一门才能胡牌。一家胡牌后牌局继续，直到三家胡牌或牌墙摸完为止。';
/**
 * The paragraphs contain the line once, twice and three times in turn, so the fourth has it once
 * again.
 */
const text = Array.from({ length: 9 }, (_, i) => `${i + 1}、${line.repeat((i % 3) + 1)}`).join('|O_o|');

/** Shows a page as it appears in the activity center. */
async function showPage(name: string, act_type: number, act_data: object): Promise<void> {
  const [width, height] = PAGE_SIZE;
  const frame = buildNode(dialog({ size: [width + 64, height + 126], title: '活动' }, {}), '', app.scene.canvas);
  const layout = await hub.assetHelper.load_res(`ui_act://prefab/${name.toLowerCase()}`, 'prefab');
  const node = buildNode(layout!, name, frame.child('root@')!);
  node.y = -31;

  const form = node.addComponent<UiFrmBase>(name);
  form.init(node);
  // The details are already filled in, so `loadActivityDetail` doesn't request them.
  (form as { show(page: object): void }).show({
    act_id: 1,
    detail_data: { act_id: 1, act_type, act_data: JSON.stringify(act_data) },
  });
}

export const shots = {
  UiActRule: () => openForm('UiActRule', { text }),
  UiActRule_CJ: () => openForm('UiActRule_CJ', { title: '挖宝规则', text }),
  emptyRule: () => openForm('UiActRule'),
  UiActNotice: () => {
    // A notice puts its whole text into one label and doesn't split it, so blank lines replace the
    // separators.
    hub.remoteAssetsHelper.load_res = async () => text.replaceAll('|O_o|', '\n\n');
    return showPage('UiActNotice', 2, { title: '灯会期间服务器维护公告', url: 'ab_text://notice' });
  },
  UiActPicture: () => showPage('UiActPicture', 1, { url: 'art://hall-day', jump: 1 }),
};
