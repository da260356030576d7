/*
 * Checks how a `TabView` creates, shows and notifies its pages. The setup builds four tabs, two
 * with ready layouts and two with addresses, and a test ends each load itself through
 * `resolveLoad`. Page methods, the tab callback and log messages all write to `calls`, so one list
 * shows their common order.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../engine/app.ts';
import { flushPromises } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { registerClass } from '../../engine/registry.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { element, group } from '../../ui/kit/elements/basic.ts';
import { tabs } from '../../ui/kit/elements/inputs.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { TabView, TabViewPage, tabView } from './TabView.ts';

let calls: string[];
let view: TabView;
let resolveLoad: Record<string, (found: unknown) => void>;

@registerClass('TestPage')
class Page extends TabViewPage {
  private name = '';
  override setCurIndex(index: number): void {
    this.name = `page ${index}`;
  }
  override setArgs(args: { word?: string }): void {
    // Pages also receive the initial empty args, which would otherwise add an entry whenever a
    // page is shown.
    if (args.word) calls.push(`${this.name} ${args.word}`);
  }
  override onResume(): void {
    calls.push(this.name);
  }
  override onResumeNotSame(): void {
    calls.push(`${this.name} is new`);
  }
}
const page = element({}, (node) => void node.addComponent(Page));

beforeEach(async () => {
  calls = [];
  resolveLoad = {};
  hub.assetHelper = {
    // The resolver is stored as soon as a load is requested, so tests can finish loads in any
    // order.
    load_res: (address: string) => new Promise((done) => Object.assign(resolveLoad, { [address]: done })),
  } as never;
  vi.spyOn(log, 'write').mockImplementation((_, parts) => void calls.push(parts.join(' ')));

  const pages = [page, page, 'test://far', 'test://farther'];
  const layout = tabView({ size: [500, 300], tabs: tabs(['0', '1', '2', '3']), pages });

  view = buildNode(layout, 'view', app.scene.canvas).component(TabView)!;
  view.setTabSelectCallback((index, again) => calls.push(`chosen ${index}${again ? ' again' : ''}`));
  await flushPromises();

  return () => {
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

/**
 * Pages are named after their tab index. If two were visible by mistake, the result would be
 * something like `0,1`.
 */
const shown = () =>
  view
    .tabContainer!.children.filter((child) => child.active)
    .map((child) => child.name)
    .join();

test('the first tab of a tab view opens automatically, the others on demand, and each page is created once', async () => {
  // Tab 0 counts as chosen again because `currentSelect` starts at 0, yet its page is new because
  // `lasSelected` starts at -1.
  expect(calls.splice(0)).toEqual(['page 0', 'page 0 is new', 'chosen 0 again']);
  view.setArgs({ word: 'hello' });
  view.tabView!.toggles[1]!.isChecked = true;
  await flushPromises();
  expect(calls.splice(0)).toEqual(['page 0 hello', 'page 1 hello', 'page 1', 'page 1 is new', 'chosen 1']);

  const first = view.tabContainer!.children[0];
  // Page 0 already exists, so `tabChecked` reaches its end without waiting and the result can be
  // checked at once.
  expect([view.setCurrent(0), shown(), view.currentIndex]).toEqual([first, '0', 0]);
  scheduler.frame(0);
  expect([transformOf(first!).width, view.tabContainer!.children.length]).toEqual([500, 2]);
});

test('if several tabs are chosen quickly, the last choice counts, whichever page loads first', async () => {
  view.setCurrent(2);
  view.setCurrent(3);
  view.setCurrent(1);
  await flushPromises();
  calls = [];
  resolveLoad['test://far']!(group({}, {}));
  await flushPromises();
  // A load that finds nothing creates no page, which explains the second message below.
  resolveLoad['test://farther']!(null);
  await flushPromises();
  expect([shown(), view.currentIndex]).toEqual(['1', 1]);
  expect(calls).toEqual(['>>>>Tabview 切换过快: 1 2', 'Tabview 未找到可用页面.']);
  // Page 2 was created hidden when its late load ended, so it appears without another load.
  view.setCurrent(2);
  expect(shown()).toBe('2');
});

test('a tab whose page was replaced creates the new page when it is next chosen', async () => {
  view.setCurrent(1);
  await flushPromises();
  view.alterTabContentUrls(0, 'test://other');
  expect(view.tabContainer!.children.map((child) => child.name)).toEqual(['1']);
  view.setCurrent(0);
  // `setCurrent` requests the load before its first wait, so the resolver is already there.
  resolveLoad['test://other']!(group({ size: [1, 1] }, {}));
  await flushPromises();
  expect(shown()).toBe('0');
});
