/*
 * Covers the layout of example hands, the lookup of examples, and the way the rule window loads
 * and switches rule files. The window tests share `time` and `resolvers`, which are set up anew
 * for each test. A request for a file stays pending in `resolvers` under its address until the
 * test answers it with `reply`, so a test decides in which order files arrive, and virtual time
 * then lets the window react.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ruleFiles } from '../../../../localhall/tables/ruleFiles.ts';
import { D } from '../../../core/config/D.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { log } from '../../../engine/log.ts';
import { hub } from '../../../hub.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import { exampleHand, rowStart } from './exampleHand.ts';
import './forms.ts';
import { exampleFor, type RuleFile } from './ruleFile.ts';

const meld = (...values: number[]) => ({ cpg_paiArr: values.map((paiVal) => ({ paiVal })) });

test('an example hand is aligned to the right of its row, and every meld takes up the space of a kong', () => {
  const { melds, hand, x } = exampleHand({
    handarr: '21,22,23,105',
    handFlag: '0,1',
    lpaiVal: 24,
    cpqArr: [meld(1, 1, 1), meld(2, 2, 2, 2)],
  });

  // The meld of three is padded with an empty fourth slot, so the second meld starts at index 4
  // whatever the size of the first.
  expect(melds.map((slot) => slot?.value)).toEqual([1, 1, 1, undefined, 2, 2, 2, 2]);
  // Four tiles from `handarr` and `lpaiVal` at the end fill the last 5 of 14 slots, which leaves 9
  // empty ones in front.
  expect(hand.map((slot) => slot?.value ?? 0)).toEqual([...Array(9).fill(0), 21, 22, 23, 105, 24]);
  // Flags belong to tiles by position: 22 in slot 10 has the second flag, 1, while 23 in slot 11
  // has none in the string and gets 0.
  expect([hand[10]?.flag, hand[11]?.flag, x]).toEqual([1, 0, -500]);
  expect([rowStart(14, 0), rowStart(11, 1)]).toEqual([-374, -374]);
});

test('finds the example for a kind of winning hand by its number or by its key', () => {
  const numbered = [
    { title: '七对', pxid: 2 },
    { title: '平胡', pxid: 1 },
    { title: '清龙', pxid: 7 },
  ];

  const keyed = { 1: { title: '平胡' }, 2: { title: '七对' } };
  // Kind 1 must find the second entry of the array, so `pxid` counts there, not the index. Kind 0
  // matches nothing in either form.
  const titles = [numbered, keyed].map((info) => [1, 2, 0].map((kind) => exampleFor({ info }, kind)?.title));
  expect(titles).toEqual([
    ['平胡', '七对', undefined],
    ['平胡', '七对', undefined],
  ]);
});

let time: VirtualClock;
let resolvers: Record<string, (file: RuleFile | null) => void>;

beforeEach(() => {
  time = setClock(new VirtualClock());
  Object.assign(hub, createUiServices());
  resolvers = {};
  hub.remoteAssetsHelper.load_res = (address) =>
    new Promise((done) => {
      resolvers[address] = done;
    });

  D.gameInfo = {
    1: { name: '一', rule_url_new: 'one', rule2_url: 'one with friends' },
    2: { name: '二', rule_url_new: 'two' },
  };
  vi.spyOn(log, 'write').mockImplementation(() => {});
  const stop = app.run();

  // Vitest runs the returned function after each test. Resetting `bfID` keeps the friend room of
  // the last test from leaking into others.
  return () => {
    stop();
    setSession({ bfID: 0 });
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

async function openRules() {
  const form = (await hub.uiManager.getUiFrmPromise('UiHallRule'))!;
  const show = async (...args: [number, number?]) => {
    form.show(...args);
    await time.pass(500);
  };

  const reply = async (address: string, file: RuleFile | null) => {
    resolvers[address]!(file);
    // Once answered, an address reappears only if the window requests it again, so the remaining
    // keys show which loads are pending.
    delete resolvers[address];
    await time.pass(500);
  };

  return { form, show, reply };
}

test('the rule window shows the rules of the game requested last, even if the rules of another game arrive later', async () => {
  const { form, show, reply } = await openRules();
  await show(1);
  await show(2, 0);
  await reply('two', { name: '二', rule: { info: [{ title: '牌数', type: '0', des: '文字' }, {}] } });
  // The late file for game 1 must change neither the title nor the two entries of game 2.
  await reply('one', ruleFiles.rule_4041!);
  expect([form.title0.text, form.content_rule.node.children.length]).toEqual(['二规则', 2]);
  expect([form.scrollview_rule.node.active, form.scrollview_paitype.node.active]).toEqual([true, false]);
});

test('the rule window loads a game’s rules again if it has shown another game in the meantime', async () => {
  const { form, show, reply } = await openRules();
  await show(1);
  await reply('one', ruleFiles.rule_4041!);

  const entryCount = form.conten_paitype.node.children.length;
  await show(1);
  // Showing the same game again makes no new request.
  expect([entryCount, Object.keys(resolvers)]).toEqual([18, []]);
  await show(2);
  await reply('two', null);
  expect(form.empty.active).toBe(true);
  await show(1);
  // This throws unless the window has requested the file again, because the earlier resolver was
  // deleted.
  await reply('one', ruleFiles.rule_4041!);
  expect([form.empty.active, form.conten_paitype.node.children.length]).toEqual([false, entryCount]);
});

test('a friend room has its own rule file, and shows only the text', async () => {
  const { form, show, reply } = await openRules();
  await show(1);
  await reply('one', ruleFiles.rule_4041!);
  setSession({ bfID: 7 });
  await show(1, 1);
  await reply('one with friends', ruleFiles.rule_4041!);
  expect([form.pfb_tab0, form.pfb_tab1, form.scrollview_rule.node].map(({ active }) => active)).toEqual([
    true,
    false,
    true,
  ]);
});
