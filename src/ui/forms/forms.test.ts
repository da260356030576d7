import { readdirSync, readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { boot } from '../../boot.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { autoBind } from '../../core/tools/nodes.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { classByName } from '../../engine/registry.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { buildNode } from '../kit/layout.ts';
import type { WindowName } from './Forms.ts';
import { UI_CONFIG } from './UI_CONFIG.ts';
import { UI_ANI_TYPE, type UiFrmBase } from './UiFrmBase.ts';

/** The number of listeners for each event. */
const listeners = () => Object.fromEntries([...eventMananger.eventList].map(([name, all]) => [name, all.length]));
let initialCounts: Record<string, number>;

beforeAll(async () => {
  setClock(new VirtualClock());
  vi.spyOn(log, 'write').mockImplementation((level, parts) => void (level === 'error' && console.error(...parts)));
  boot();
  await hub.addFeatures();
  initialCounts = listeners();
});

/** Returns the names bound in a layout, including those that are bound more than once. */
function boundNames(root: Node): string[] {
  const names: string[] = [];
  autoBind(root, new Proxy({}, { set: (_, name) => names.push(String(name)) > 0 }));
  return names;
}

/** Returns the errors in a window that the compiler can't find, such as a name that is bound twice in the layout. */
async function findFaults(name: WindowName): Promise<string[]> {
  const form = (await hub.uiManager.getUiFrmPromise(name)) as UiFrmBase | null;
  if (!form) return ['has no class or layout, or can not be set up'];

  const layout = (await hub.assetHelper.load_res(UI_CONFIG[name]!.bundle, 'prefab'))!;
  const instance = new (classByName<UiFrmBase>(name)!)();
  const bound = boundNames(buildNode(layout));

  return [
    ...bound.filter((field, i) => bound.indexOf(field) !== i).map((field) => `binds ${field} twice`),
    ...bound.filter((field) => field in instance).map((field) => `hides its member ${field}`),
    ...(form.aniType !== UI_ANI_TYPE.ani_none && !form.root ? ['moves, but has no root'] : []),
  ];
}

test('every registered form can be created, and its layout fits its class', async () => {
  const names = Object.keys(UI_CONFIG) as WindowName[];
  const found = await Promise.all(names.map(async (name) => [name, await findFaults(name)] as const));
  expect(found.filter(([, faults]) => faults.length)).toEqual([]);
});

/** Returns the buttons that the menu of the mini-game platform covers. It is in front of everything. */
function buttonsBelowMenu(window: Node): string[] {
  // The menu is 10 px from the right end of the screen and 8 px from the top.
  const right = app.size.width / 2 - app.notch.right - 10 / app.scale;
  const top = app.size.height / 2 - 8 / app.scale;
  const menu = { left: right - 87 / app.scale, right, bottom: top - 32 / app.scale, top };

  const buttons = window.componentsBelow(Button).filter(({ node }) => node.activeInTree);
  const covered = buttons.filter(({ node }) => {
    const { x, y, width, height } = transformOf(node).worldBox;
    return x < menu.right && x + width > menu.left && y < menu.top && y + height > menu.bottom;
  });
  return covered.map(({ node }) => `${window.name}: ${node.name}`);
}

test('the menu of the mini-game platform covers no button', async () => {
  for (const [name, { bundle }] of Object.entries(UI_CONFIG))
    buildNode((await hub.assetHelper.load_res(bundle, 'prefab'))!, name, app.scene.canvas);

  for (const [width, height, notch] of [
    [568, 320, 0],
    [667, 375, 0],
    [812, 375, 44],
    [1024, 768, 0],
  ] as const) {
    app.resize(width, height, { left: notch, right: notch }, { width: 103, height: 46 });
    expect(app.scene.canvas.children.flatMap(buttonsBelowMenu), `${width} x ${height}`).toEqual([]);
  }

  app.scene.canvas.removeChildren();
  app.resize(1280, 720);
});

// Otherwise the compiler would accept the name of a window that can't be opened.
test('every window in `Forms` is registered', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.ts'));
  const declarations = files.flatMap(
    (file) => readFileSync(`src/${file}`, 'utf8').match(/^ {2}interface Forms \{.*?^ {2}\}/gms) ?? [],
  );
  const names = declarations.flatMap((text) => [...text.matchAll(/^ {4}(\w+):/gm)].map(([, name]) => name!));

  expect(names.length).toBeGreaterThan(500);
  expect(names.filter((name) => !hub.uiManager.isWindowName(name))).toEqual([]);
});

test('no form listens to events once its scene has been destroyed', () => {
  app.scene.root.destroy();
  expect(listeners()).toEqual(initialCounts);
});
