import { app } from '../app.ts';
import type { Stop } from '../clock.ts';
import { LINE_HEIGHT } from '../text/layout.ts';
import type { EditBox } from '../widgets/EditBox.ts';
import { isForInputMethod } from './keyboard.ts';
import { overlayNode } from './overlay.ts';

type Field = HTMLInputElement | HTMLTextAreaElement;

/** Creates a field with the text and the style of an edit box. Its font size is set separately. */
function createField(box: EditBox): Field {
  const hasSeveralLines = box.kind === 'lines';
  const field = document.createElement(hasSeveralLines ? 'textarea' : 'input');
  if (field instanceof HTMLInputElement) field.type = box.kind === 'password' ? 'password' : 'text';

  const isNumber = box.kind === 'number';
  if (isNumber) field.inputMode = 'numeric';
  // iPhones only offer the code from a text message in fields with this attribute.
  if (box.purpose === 'smsCode') field.autocomplete = 'one-time-code';
  // There is no limit for numbers, because they are often pasted with spaces, which don't count.
  const hasLimit = Number.isFinite(box.maxLength) && !isNumber;
  if (hasLimit) field.maxLength = box.maxLength;

  field.value = box.text;
  field.style.cssText = `box-sizing:border-box;border:0;outline:0;resize:none;text-align:${box.label?.align ?? 'left'};padding:0 0.75em;font:500 1px Text,sans-serif`;
  // Browsers and extensions that darken pages don't darken the canvas behind the field, so its colors have to stay, too.
  field.style.cssText += `color-scheme:only light;background:none!important;color:${box.color}!important`;
  // Aligns several lines of text with the label that the field covers.
  if (hasSeveralLines) Object.assign(field.style, { paddingTop: '0.42em', lineHeight: LINE_HEIGHT });

  return field;
}

/** Copies what the player types into the edit box. Enter closes the field, unless it has several lines. */
function connectField(input: Field, box: EditBox): void {
  const readInput = () => {
    const { value } = input;
    const caret = input.selectionStart ?? value.length;
    const rest = value.slice(caret);
    box.write(value.slice(0, caret), rest);
    if (value === box.text) return;

    // The box has rejected a part of the text. The caret stays in front of the same characters.
    input.value = box.text;
    const newCaret = box.text.length - rest.length;
    input.setSelectionRange(newCaret, newCaret);
  };

  input.addEventListener('input', (event) => {
    // Letters that are still being composed to a Chinese word aren't part of the text yet.
    if (!(event as InputEvent).isComposing) readInput();
  });

  input.addEventListener('compositionend', readInput);
  input.addEventListener('blur', () => box.blur());
  input.addEventListener('keydown', (event) => {
    const press = event as KeyboardEvent;
    // Enter also confirms a word of the input method. That key press doesn't submit the text.
    const isEnter = press.key === 'Enter' && !isForInputMethod(press);
    if (!isEnter || box.kind === 'lines') return;

    box.blur();
    box.entered.emit();
  });
}

/** Selects the text of a field that has just been opened, so that typing replaces it. */
function selectAll(input: Field): void {
  const select = () => input.setSelectionRange(0, input.value.length);
  select();

  // After the touch that has opened the field, browsers also send a click to it. Firefox then places the caret, so the
  // text is selected again. Later clicks place the caret as usual. They begin with a pointer event in the field.
  input.addEventListener('click', select);
  input.addEventListener('pointerdown', () => input.removeEventListener('click', select), { once: true });
}

/** Opens the browser's own field over an edit box, with the focus. Returns a function that closes the field. */
export function openInput(box: EditBox): Stop {
  const input = createField(box);
  // The size of everything around the field may change, for example when a phone is turned.
  const updateFontSize = () => {
    input.style.fontSize = `${(box.label?.fontSize ?? 24) * app.scale}px`;
  };
  updateFontSize();

  const stopFitting = app.resized.on(updateFontSize);
  connectField(input, box);

  // On a phone, the browser leaves the field only after a tap outside it. The tapped button would miss the word that
  // the keyboard is still composing, so the field is left here, before the tap.
  const leaveField = ({ target, pointerType }: PointerEvent) => {
    // A mouse closes the field when its button goes down outside. If it only goes up there, the player was selecting
    // text in the field.
    const isTapOutside = target !== input && pointerType !== 'mouse';
    if (isTapOutside) input.blur();
  };
  window.addEventListener('pointerup', leaveField, { capture: true });

  const close = overlayNode(input, box.node);
  input.focus();
  if (box.purpose === 'quantity') selectAll(input);

  return () => {
    stopFitting();
    window.removeEventListener('pointerup', leaveField, { capture: true });
    close();
  };
}
