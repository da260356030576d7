import { expect, test, vi } from 'vitest';
import { addBox, tap } from '../../../testing/fakeFinger.ts';
import { env } from '../env.ts';
import { EditBox } from '../widgets/EditBox.ts';

type Listener = (input: { value: string }) => void;

/** A keyboard that reports its end late, like that of the platform. */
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
    showKeyboard: ({ success }: { success(): void }) => void setTimeout(success),
    hideKeyboard: () => void setTimeout(() => send(ends, '')),
  };
  const send = (listeners: Set<Listener>, value: string) => {
    for (const listener of [...listeners]) listener({ value });
  };
  Object.assign(globalThis, { wx });
  return { type: (text: string) => send(inputs, text) };
});
vi.mock('../dom/inputElement.ts', () => import('./inputElement.ts'));

const nextTask = () => new Promise((done) => setTimeout(done, 5));

test('after a tap on another edit box, the keyboard stays open and writes only there', async () => {
  const addEditBox = (y: number) => addBox('edit', undefined, [200, 100], [0, y]).addComponent(EditBox);
  const [name, number] = [addEditBox(-100), addEditBox(100)];
  const { browser } = env;
  env.browser = true;

  tap(0, -100);
  await nextTask();
  keyboard.type('张三');
  tap(0, 100);
  await nextTask();
  keyboard.type('42');
  expect([name.text, number.text, name.isFocused, number.isFocused]).toEqual(['张三', '42', false, true]);

  // These taps follow each other before the platform reports that the first keyboard is open.
  for (const y of [-100, 100, -100]) tap(0, y);
  await nextTask();
  expect([name.isFocused, number.isFocused]).toEqual([true, false]);
  env.browser = browser;
});
