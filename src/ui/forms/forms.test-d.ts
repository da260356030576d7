import { test } from 'vitest';
import { hub } from '../../hub.ts';
import { screen } from '../kit/elements/basic.ts';
import type { Forms } from './Forms.ts';
import { hideWindows } from './hideWindows.ts';
import { showForm } from './showForm.ts';
import { registerForms, window } from './UI_CONFIG.ts';

// This file is never run. `npm run check` compiles it and reports every `@ts-expect-error` above a line that compiles.

test('a misspelled window name doesn’t compile', async () => {
  showForm('UiHallTask');
  // @ts-expect-error: misspelt window
  showForm('UiHallTsk');
  // @ts-expect-error: misspelt window
  hub.uiManager.getUiFrm('UiHallTsk', (form) => form.show());
  // @ts-expect-error: misspelt window
  await hub.uiManager.getUiFrmPromise('UiHallTsk');
  // @ts-expect-error: misspelt window
  hub.uiManager.get_loaded_ui('UiHallTsk');
  // @ts-expect-error: misspelt window
  hub.uiManager.getUIVisible('UiHallTsk');
  // @ts-expect-error: misspelt window
  hub.uiManager.HideFrm('UiHallTsk');
  // @ts-expect-error: misspelt window
  hub.uiManager.closeFrm('UiHallTsk');
  // @ts-expect-error: misspelt window
  hideWindows('UiHallTask', 'UiHallTsk');
  // @ts-expect-error: misspelt window
  registerForms('hall_tasks', { UiHallTsk: {} });
});

test('a window is only shown with the arguments that it takes', async () => {
  showForm('uiShoppingMallEx', 2);
  // @ts-expect-error: the menu is a number
  showForm('uiShoppingMallEx', 'coins');
  // @ts-expect-error: the task list takes no arguments
  showForm('UiHallTask', 2);
  // @ts-expect-error: the items are missing
  showForm('UiGetCard');
  // @ts-expect-error: the menu is a number
  hub.uiManager.getUiFrm('uiShoppingMallEx', (form) => form.show('coins'));
});

test('a window’s class has to be the one that `Forms` declares', () => {
  const layout = screen({});
  const UiToast = Object as unknown as new () => Forms['UiToast'];
  window('ui_common://UiToast', layout)(UiToast);
  // @ts-expect-error: the class of another window
  window('hall_tasks://UiHallTask', layout)(UiToast);
});

test('opening a window by a name from data only compiles after the name was checked with `isWindowName`', async () => {
  const name: string = 'UiHallTask';
  // @ts-expect-error: any text
  showForm(name);
  if (hub.uiManager.isWindowName(name)) showForm(name);
});
