import type { Stop } from '../clock.ts';
import type { EditBox } from '../widgets/EditBox.ts';
import { host } from './host.ts';

/** The most characters that the platform's keyboard accepts if the edit box has no limit. */
const MAX_LENGTH = 1000;

/** The edit box that the keyboard was last opened for. */
let lastBox: EditBox | null = null;

/** Opens the platform's keyboard, which has a text field of its own. Returns a function that closes it. */
export function openInput(box: EditBox): Stop {
  // Unlike in a browser, a tap on another box doesn't take the focus from the previous one.
  lastBox?.blur();
  lastBox = box;

  let isOpen = true;
  const readInput = ({ value }: { value: string }) => box.write(value);
  const close = () => box.blur();
  const confirm = (input: { value: string }) => {
    readInput(input);
    if (box.kind === 'lines') return;
    box.blur();
    box.entered.emit();
  };

  host.onKeyboardInput(readInput);
  host.onKeyboardConfirm(confirm);
  host.showKeyboard({
    defaultValue: box.text,
    maxLength: Math.min(box.maxLength, MAX_LENGTH),
    multiple: box.kind === 'lines',
    confirmHold: false,
    confirmType: 'done',
    keyboardType: box.kind === 'number' ? 'number' : 'text',
    // Listens only from now on, because the end of the previous box's keyboard is reported late.
    success: () => {
      if (isOpen) host.onKeyboardComplete(close);
    },
    // Without a keyboard, the box would stay focused forever. The player can tap it again.
    fail: () => {
      if (isOpen) close();
    },
  });

  return () => {
    isOpen = false;
    host.offKeyboardInput(readInput);
    host.offKeyboardConfirm(confirm);
    host.offKeyboardComplete(close);
    host.hideKeyboard({});
  };
}
