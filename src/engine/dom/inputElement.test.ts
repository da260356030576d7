/*
 * Checks how an `EditBox` works with the browser's input field, and how presses on the canvas
 * affect the focus. A fake `Field` takes the place of the element that the page would create.
 * Tests change its value or caret as a browser would, dispatch the matching event, and then
 * compare the field with the `EditBox`. Each test gets a new field, which is in place before
 * `focus` opens it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { addBox, resetScreen } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { env } from '../env.ts';
import { EditBox } from '../widgets/EditBox.ts';
import { followPointers } from './pointers.ts';

/** Behaves like an input field on a phone: what is typed stays in composition until the field is left. */
class Field extends EventTarget {
  style = {};
  value = '';
  autocomplete = '';
  selectionStart: number | null = null;
  selectionEnd: number | null = null;
  setSelectionRange(start: number, end: number): void {
    this.selectionStart = start;
    this.selectionEnd = end;
  }
  focus(): void {}
  remove(): void {}
  write(text: string): void {
    this.value = text;
    this.dispatchEvent(Object.assign(new Event('input'), { isComposing: true }));
  }
  /**
   * Ends the composition before the field is left. As both events are dispatched synchronously, a
   * caller can read the final text right after `blur`.
   */
  blur(): void {
    this.dispatchEvent(new Event('compositionend'));
    this.dispatchEvent(new Event('blur'));
  }
}

let field: Field;

beforeEach(() => {
  resetScreen();
  field = new Field();
  // Lets an `instanceof HTMLInputElement` check accept the fake field; in Node.js the class would
  // otherwise not exist.
  vi.stubGlobal('HTMLInputElement', Field);
  vi.stubGlobal('document', { createElement: () => field, body: { append: () => {} } });
  vi.stubGlobal('window', new EventTarget());
  env.browser = true;
});
afterEach(() => {
  app.scene.canvas.removeChildren();
  env.browser = false;
  vi.unstubAllGlobals();
});

test('a tapped button reads the word that the keyboard was still composing', () => {
  const editBox = addBox('name').addComponent(EditBox);
  editBox.focus();
  field.write('Tom');
  expect(editBox.text).toBe('');
  // The page receives a touch before the canvas does, and so before the button.
  window.dispatchEvent(new Event('pointerup'));
  expect([editBox.text, editBox.isFocused]).toEqual(['Tom', false]);
});

// In the second case, the 9 typed at the caret makes 12 digits, one too many. The 9 has to go:
// cutting off the end would give 13809013800 and lose a digit that was there before. The caret
// moves back by the characters removed before it: from 5 to 4 for the letter or the 9, from 13 to
// 11 for two spaces.
test.each([
  ['1380a0138000', 5, '13800138000', 4],
  ['138090138000', 5, '13800138000', 4],
  ['138 0013 8000', 13, '13800138000', 11],
])(
  'a phone number edited to "%s", with the caret at %i, becomes "%s", with the caret at %i',
  (typed, at, text, caret) => {
    const editBox = addBox('phone').addComponent(EditBox, { kind: 'number', maxLength: 11 });
    editBox.text = '13800138000';
    editBox.focus();
    // A browser has already changed the value and the caret when it reports `input`, so both are
    // set before the event.
    Object.assign(field, { value: typed, selectionStart: at });
    field.dispatchEvent(new Event('input'));
    expect([editBox.text, field.value, field.selectionStart]).toEqual([text, text, caret]);
  },
);

test.each([
  ['smsCode', 'one-time-code'],
  ['quantity', ''],
  [null, ''],
] as const)('phones offer codes from text messages only in fields for them: purpose %s', (purpose, autocomplete) => {
  addBox('number').addComponent(EditBox, { kind: 'number', purpose }).focus();
  expect(field.autocomplete).toBe(autocomplete);
});

test('a quantity is selected when its field opens, and a second tap places the caret', () => {
  const editBox = addBox('quantity').addComponent(EditBox, { kind: 'number', purpose: 'quantity' });
  editBox.text = '12';
  editBox.focus();
  // A click in a browser places the caret first, which removes the selection. The field has to
  // select the text again, or leave the caret, when the event arrives.
  const click = (caret: number) => {
    field.setSelectionRange(caret, caret);
    field.dispatchEvent(new Event('click'));
    return [field.selectionStart, field.selectionEnd];
  };

  expect([field.selectionStart, field.selectionEnd]).toEqual([0, 2]);
  // The touch that has opened the field ends with a click in it.
  expect(click(2)).toEqual([0, 2]);
  // The touch that opened the field went down before the field was there, so the first click came
  // without this event. A press that begins in the field itself is the player's second tap.
  field.dispatchEvent(new Event('pointerdown'));
  expect(click(1)).toEqual([1, 1]);
});

test('the Enter key that confirms a word of the input method doesn’t submit the text, but the next one does', () => {
  const editBox = addBox('name').addComponent(EditBox);
  let submissions = 0;
  editBox.entered.on(() => void submissions++);
  editBox.focus();

  // `isComposing` is false and `key` is the same for both presses, so only `keyCode` tells them
  // apart.
  const pressEnter = (keyCode: number) => {
    const press = Object.assign(new Event('keydown'), { key: 'Enter', isComposing: false, keyCode });
    field.dispatchEvent(press);
    return submissions;
  };
  // Safari reports the key only after the word is complete, but with the code of a key for the input method.
  expect([pressEnter(229), pressEnter(13)]).toEqual([0, 1]);
});

test.each([
  ['a mouse button that goes down outside a field closes it', 'mouse', true],
  ['the mouse events that follow a touch don’t close the field that the touch has opened', 'touch', false],
])('%s', (_, pointerType, takesFocus) => {
  const canvas = Object.assign(new EventTarget(), { setPointerCapture: () => {} });
  const stop = followPointers(canvas as never);
  // Comes before `mousedown`, as in a browser. The later event carries no pointer type here, so
  // the type must be known from this one.
  canvas.dispatchEvent(Object.assign(new Event('pointerdown'), { pointerType, button: 0, offsetX: 0, offsetY: 0 }));

  // Browsers move the focus to what was pressed, unless a listener prevents it.
  const press = new Event('mousedown', { cancelable: true });
  canvas.dispatchEvent(press);
  expect(press.defaultPrevented).toBe(!takesFocus);
  stop();
});
