/*
 * Taps edit boxes with a fake finger and lets them open a fake keyboard, whose answers and ends
 * arrive in later tasks. The mock puts the mini-game's module in place of the browser's. Both
 * tests share one keyboard, and wait for pending answers before they check which box has the
 * focus.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { addBox, tap } from '../../../testing/fakeFinger.ts';
import { env } from '../env.ts';
import { EditBox } from '../widgets/EditBox.ts';

type Listener = (input: { value: string }) => void;

/** A keyboard that reports its end late, like that of the platform. While `isRefused` is true, it doesn't open. */
const keyboard = vi.hoisted(() => {
  const inputs = new Set<Listener>();
  const ends = new Set<Listener>();
  const wx = {
    onKeyboardInput: (listener: Listener) => inputs.add(listener),
    offKeyboardInput: (listener: Listener) => inputs.delete(listener),
    onKeyboardConfirm: () => {},
    offKeyboardConfirm: () => {},
    onKeyboardComplete: (listener: Listener) => ends.add(listener),
    offKeyboardComplete: (listener: Listener) => ends.delete(listener),
    // The refusal is decided when the keyboard is requested, not when the answer arrives.
    showKeyboard: ({ success, fail }: { success(): void; fail(): void }) =>
      void setTimeout(keyboard.isRefused ? fail : success),
    hideKeyboard: () => void setTimeout(() => send(ends, '')),
  };
  const send = (listeners: Set<Listener>, value: string) => {
    // Goes through a copy, because listeners may remove themselves or add others while they are
    // called.
    for (const listener of [...listeners]) listener({ value });
  };
  // The module host.ts reads wx as soon as it is imported, so the fake has to exist before the
  // imports run.
  Object.assign(globalThis, { wx });
  const keyboard = { isRefused: false, type: (text: string) => send(inputs, text) };
  return keyboard;
});
vi.mock('../dom/inputElement.ts', () => import('./inputElement.ts'));

const nextTask = () => new Promise((done) => setTimeout(done, 5));
const addEditBox = (y: number) => addBox('edit', undefined, [200, 100], [0, y]).addComponent(EditBox);

const { browser } = env;
beforeEach(() => {
  env.browser = true;
});
afterEach(() => {
  env.browser = browser;
});

test('after a tap on another edit box, the keyboard stays open and writes only there', async () => {
  const [name, number] = [addEditBox(-100), addEditBox(100)];

  tap(0, -100);
  await nextTask();
  keyboard.type('张三');
  tap(0, 100);
  await nextTask();
  keyboard.type('42');
  expect([name.text, number.text, name.isFocused, number.isFocused]).toEqual(['张三', '42', false, true]);

  // These taps follow each other before the platform reports that the first keyboard is open.
  for (const y of [-100, 100, -100]) tap(0, y);
  // Had the first opening still registered its listener, the late end of that keyboard would now
  // take the focus from the first box, which the third tap has focused again.
  await nextTask();
  expect([name.isFocused, number.isFocused]).toEqual([true, false]);
});

test('a tap opens the keyboard if it failed to open at the previous tap', async () => {
  const box = addEditBox(-300);
  const isFocusedAfterTap = async () => {
    tap(0, -300);
    await nextTask();
    return box.isFocused;
  };

  keyboard.isRefused = true;
  expect(await isFocusedAfterTap()).toBe(false);
  keyboard.isRefused = false;
  expect(await isFocusedAfterTap()).toBe(true);
});
