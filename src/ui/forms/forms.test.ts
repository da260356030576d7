import { readdirSync, readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { boot } from '../../boot.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { classByName } from '../../engine/registry.ts';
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
  root.walk(({ name }) => void (name.indexOf('@') > 0 && names.push(name.split('@')[0]!)));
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
