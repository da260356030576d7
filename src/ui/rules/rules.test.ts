/*
 * Checks the rule window and the activity pages on a virtual clock, with faked loading and faked
 * activity services. `showRule` opens the window through the UI manager, while `openPage` builds a
 * page directly on the canvas and gives it a service that answers depending on `isConnected`. The
 * fakes record what they were asked for in `requested` and `sent`, and `visibleTexts` tells what
 * the player could read at that moment.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import type { UiFrmBase } from '../forms/UiFrmBase.ts';
import { buildNode } from '../kit/layout.ts';
import { createUiServices } from '../uiServices.ts';
import './forms.ts';
import type { Rule } from './RuleColumn.ts';
import type { UiActNotice } from './UiActNotice.ts';
import type { UiActPicture } from './UiActPicture.ts';

let time: VirtualClock;
/** Texts on the resource server. A load completes with the next `flushPromises`. */
let texts: Record<string, string>;
/**
 * Addresses passed to the loader, in order. A text that comes from the column's own memory leaves
 * no entry here.
 */
let requested: string[];
/**
 * What the faked services were asked to do, in order: an array for a claim, a string for anything
 * else.
 */
let sent: unknown[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  Object.assign(hub, createUiServices());
  texts = {};
  requested = [];
  sent = [];
  // The variable is declared further down. That works because this callback doesn't run until the
  // whole module has been evaluated.
  isConnected = true;
  // The result null stands for a failed load, which `getContent` answers with an empty text and a
  // message.
  hub.remoteAssetsHelper.load_res = async (address) => {
    requested.push(address);
    return texts[address] ?? null;
  };
  vi.spyOn(log, 'write').mockImplementation(() => {});
  const stop = app.run();

  return () => {
    stop();
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

/**
 * Paragraphs that still wait for their turn are active but have opacity 0, so checking
 * `activeInTree` alone would count them as visible.
 */
const visibleTexts = (form: UiFrmBase) =>
  form.node
    .componentsBelow(Label)
    .filter((label) => label.text && label.node.activeInTree && label.node.opacity === 255)
    .map((label) => label.text);

/**
 * The wait is long enough for the short texts used here: paragraph n appears n times 10 ms after
 * the text is set.
 */
async function showRule(data?: Rule): Promise<string[]> {
  const form = (await hub.uiManager.getUiFrmPromise('UiActRule'))!;
  form.show(data);
  await time.pass(100);
  return visibleTexts(form);
}

test.each<[string, Rule | undefined, string[]]>([
  ['the rule window shows only its title if it gets no rule', undefined, ['规则说明']],
  [
    'the rule window shows the title and the paragraphs of a text',
    { title: '排行', text: '一|O_o|二' },
    ['排行', '一', '二'],
  ],
  [
    'the rule window shows the text at an address instead of its own text',
    { url: 'ab_text://Rank_rule', text: '不' },
    ['规则说明', '远方的规则'],
  ],
  [
    'the rule window replaces only the first placeholder in the address of a text by the application’s id',
    { url: 'ab_text://{$}_{$}' },
    ['规则说明', '渠道'],
  ],
  [
    'the rule window shows no text if the text at the address can’t be loaded',
    { url: 'ab_text://none', text: '不' },
    ['规则说明'],
  ],
])('%s', async (_, data, expected) => {
  // The second `{$}` in the key is literal text, since `replace` with a string as its pattern
  // changes just the first match.
  texts = { 'ab_text://Rank_rule': '远方的规则', [`ab_text://${AppConfig.ApkID}_{$}`]: '渠道' };
  expect(await showRule(data)).toEqual(expected);
});

test('the rule window doesn’t load its last text again, retries a failed request, and ignores a text that arrives after another rule was opened', async () => {
  texts = { a: '甲' };
  for (const url of ['a', 'a', 'none', 'none']) await showRule({ url });
  // The second `a` is answered from memory. A failed load isn't remembered, so `none` is requested
  // both times.
  expect(requested).toEqual(['a', 'none', 'none']);

  let late = (_text: string) => {};
  // This load stays pending until the test calls `late`, so another rule can be opened in between.
  hub.remoteAssetsHelper.load_res = () =>
    new Promise((done) => {
      late = done;
    });

  await showRule({ url: 'slow' });
  expect(await showRule({ text: '乙' })).toEqual(['规则说明', '乙']);
  // The slow text does arrive, but `show` finds that its opening is no longer the current one and
  // drops it.
  late('慢');
  await time.pass(100);
  expect(visibleTexts(hub.uiManager.get_loaded_ui('UiActRule')!)).toEqual(['规则说明', '乙']);
});

test('the paragraphs of a rule text appear from top to bottom', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('UiActRule_CJ'))!;
  form.show({ text: '一|O_o|二|O_o|三' });
  // `show` awaits the text before it schedules the paragraphs, so their delays don't start until
  // the promises are settled.
  await flushPromises();
  // The delays are 10, 20 and 30 ms. After 17 ms just the first has passed, and after 34 ms all
  // three have.
  time.advance(17);
  expect(visibleTexts(form)).toEqual(['规则说明', '一']);
  time.advance(17);
  expect(visibleTexts(form)).toEqual(['规则说明', '一', '二', '三']);
});

test('a long rule text can be scrolled to its end', async () => {
  // Without the bars around it, `O_o` is no separator, so this is one long paragraph that wraps.
  await showRule({ text: '每天都可以参加。O_o'.repeat(100) });
  const { scrollview, label_content } = hub.uiManager.get_loaded_ui('UiActRule')!;
  scrollview.scrollToBottom();
  await time.pass(100);

  const lowerEdgeOf = (node: Node) => transformOf(node).worldBox.y;
  // The y axis points upwards, so a greater value means that the end of the text lies above the
  // lower edge of the view and isn't cut off.
  expect(lowerEdgeOf(label_content.node.children.at(-1)!)).toBeGreaterThan(lowerEdgeOf(scrollview.node));
});

let isConnected: boolean;
/** Creates a page as the activity center does. */
async function openPage<Form extends UiFrmBase>(name: string, act_type: number, act_data: object): Promise<Form> {
  hub.activityService = {
    // Without a connection the result is undefined, which the pages treat as a failed request.
    // Null would mean that the activity has ended.
    getActiveDetail: async (act_id: number) =>
      isConnected ? { act_id, act_type, act_data: JSON.stringify(act_data) } : undefined,
    getActiveReward: async (fields: object) => {
      sent.push(['claim', fields]);
      return { ret: 1 };
    },
  } as never;

  const layout = await hub.assetHelper.load_res(`ui_act://prefab/${name.toLowerCase()}`, 'prefab');
  const form = buildNode(layout!, name, app.scene.canvas).addComponent<Form>(name);

  form.init(form.node);
  // The page object is new for each call and has no `detail_data`, so the details have to come
  // from the service above.
  (form as { show(page: object): void }).show({ act_id: 5 });
  await flushPromises();

  return form;
}

test('an activity’s page shows a notice, and reports that the player has seen the activity', async () => {
  const onShown = vi.fn();
  eventMananger.AddListener(EventName.on_act_show, onShown);
  texts = { 'ab_text://news': '停机维护' };
  const form = await openPage<UiActNotice>('UiActNotice', 2, { title: '公告', url: 'ab_text://news' });
  // `beforeEach` doesn't renew the event manager, so the listener would otherwise stay for later
  // tests.
  eventMananger.RemoveListener(EventName.on_act_show, onShown);
  expect([visibleTexts(form), onShown.mock.calls]).toEqual([['公告', '停机维护'], [[5]]]);
});

test.each<[string, number, object]>([
  ['UiActPicture', 1, { jump: 7 }],
  ['UiActNotice', 2, { title: '公告', url: 'ab_text://news' }],
])('the page %s of an activity appears after a reconnect if it was opened without a connection', async (...page) => {
  texts = { 'ab_text://news': '停机维护' };
  // The same page opened with a connection gives the texts that the other one has to show in the
  // end.
  const loaded = visibleTexts(await openPage(...page));
  isConnected = false;
  const form = await openPage(...page);
  expect(visibleTexts(form)).toContain('重试');

  isConnected = true;
  // `isConnected` is read when the request is made, so the service of the existing page now
  // answers with details.
  form.renew();
  await flushPromises();
  expect(visibleTexts(form)).toEqual(loaded);
});

const reward = ['claim', { act_id: 5 }];
/** Text of the button on the activity's picture, before and after the taps. */
type ButtonTexts = [before: string[], after: string[]];
// Columns: name of the test, type of the activity, its own fields, the expected entries in `sent`
// after two taps, and the button's texts.
test.each<[string, number, object, unknown[], ButtonTexts]>([
  [
    'each tap on an activity’s picture opens its window',
    1,
    { jump: 1, link: 7 },
    ['clear', 'open UiShop', 'hide UiActMain', 'clear', 'open UiShop', 'hide UiActMain'],
    [['前往'], ['前往']],
  ],
  ['a tap on an activity’s picture without a target does nothing', 1, { jump: 1 }, [], [[], []]],
  [
    'an activity’s picture that is shared twice brings only one reward',
    1,
    { jump: 6, share_id: 3, receive_reward_id: 0 },
    ['share 3', reward, 'share 3'],
    [['去分享'], ['去分享']],
  ],
  [
    'each tap on an activity’s picture requests the reward, because the server decides about it',
    1,
    { jump: 7 },
    [reward, reward],
    [['领取'], []],
  ],
  ['a tap on the picture of a lottery does nothing', 7, { jump: 7, lottery_url: 'art://hall-day' }, [], [[], []]],
])('%s', async (_, type, data, expected, buttonTexts) => {
  Object.assign(env, { native: true, os: 'ios' });
  setSession({ netState: true, loginState: true });
  // Row 7 is the one that `link: 7` refers to, which is why the tap opens `UiShop`.
  D.systemUI = { 7: { uiName: 'UiShop' } };
  hub.msgHelper = { connections: 1 } as never;
  hub.activityManager = { clearTaskShowList: () => sent.push('clear') } as never;
  hub.shareHelper = {
    tryShare: async (id: number, done: (result: number) => void) => {
      sent.push(`share ${id}`);
      // The callback runs right away, so the claim that follows a share is done before the next
      // tap.
      done(0);
    },
  } as never;

  const form = await openPage<UiActPicture>('UiActPicture', type, data);
  hub.uiManager = {
    isWindowName: () => true,
    getUiFrmPromise: async (name: string) => {
      sent.push(`open ${name}`);
      return { preShow: () => {} };
    },
    HideFrm: (name: string) => sent.push(`hide ${name}`),
  } as never;
  const before = visibleTexts(form);

  // In the sharing case, the first tap shares and claims, which sets `receive_reward_id` to 1, so
  // the second tap just shares. A direct claim doesn't check that field: the button disappears,
  // but the second tap sends a request again.
  for (const _time of [1, 2]) {
    form.onGotoClick();
    await flushPromises();
  }

  // Reset before the expectations, because a failing one would throw and leave the shared `env`
  // changed for later tests.
  Object.assign(env, { native: false });
  expect(sent).toEqual(expected);
  expect([before, visibleTexts(form)]).toEqual(buttonTexts);
});

test('a reward is requested only once while the response is pending, and counts as received if the request is refused after a reconnect', async () => {
  hub.msgHelper = { connections: 1 } as never;

  const form = await openPage<UiActPicture>('UiActPicture', 1, { jump: 7 });
  // Does nothing until a claim starts, and then becomes the function that settles its promise.
  let respond = (_reply: object) => {};
  const claimReward = vi.fn(
    () =>
      new Promise<never>((done) => {
        respond = done as typeof respond;
      }),
  );
  // Has to come after `openPage`, which assigns a new activity service.
  hub.activityService.getActiveReward = claimReward;

  for (const _tap of [1, 2]) {
    form.onGotoClick();
    // The request stays unanswered during this wait, so the second tap meets a claim that is still
    // running.
    await time.pass(3000);
  }

  expect(claimReward).toHaveBeenCalledOnce();
  // `claim` noted 1 connection when it started. The different number makes it conclude that the
  // request was sent again.
  hub.msgHelper = { connections: 2 } as never;
  respond({ ret: 0, err_id: 1 });
  await time.pass(1000);
  // The refusal counts as success, so the button is hidden. `successOrShowRefusal` isn't even
  // called, so no toast appears.
  expect([visibleTexts(form), hub.uiManager.getUIVisible('UiToast')]).toEqual([[], false]);
});
