/*
 * Follows an error id to the toast or dialog that the player sees. A fake form keeps its state in
 * `dialog`, and `press` stands for the tap on its button, so a test can confirm one message and
 * look at the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { D } from '../config/D.ts';
import { showErrorCode } from './errorMessages.ts';

const showToast = vi.fn();
/** The current state of the dialog. */
let dialog: { shown: boolean; text?: string; press?: () => void };

beforeEach(() => {
  vi.spyOn(log, 'write').mockImplementation(() => {});
  showToast.mockReset();
  dialog = { shown: false };

  const form = {
    // Showing starts from an empty state, so text and listener count only if they are set
    // afterwards.
    show: () => (dialog = { shown: true }),
    hide: () => (dialog = { shown: false }),
    setMessage: (text: string) => (dialog.text = text),
    setOkClickListener: (press: () => void) => (dialog.press = press),
    setTitle: () => {},
    setBtnText: () => {},
    setCloseBtnShow: () => {},
  };

  Object.assign(hub, {
    UiToast: { showToast },
    uiManager: { getUiFrm: (_: string, use: (dialog: unknown) => void) => use(form) },
  });

  D.errorCode = {
    1: { type: 1, errorInfo: '金币不足' },
    2: { type: 2, errorInfo: '房间已满' },
    3: { type: 2, errorInfo: '房间已解散' },
  };

  // Vitest runs the returned function after each test.
  return () => vi.restoreAllMocks();
});

// 0 and null count as no id, and 404 has no row; all three fall back to the general message.
test.each([
  [0, '您的数据迷路了，赶快重新试试吧~'],
  [null, '您的数据迷路了，赶快重新试试吧~'],
  [404, '您的数据迷路了，赶快重新试试吧~'],
  [1, '金币不足'],
])('shows error %s in a toast', (id, text) => {
  const done = () => {};
  showErrorCode(id, done);
  expect(showToast.mock.calls).toEqual([[text, 1.5, done]]);
});

test('shows errors that aren’t meant for a toast in a dialog, which can open again for the next error', () => {
  showErrorCode(2, () => showErrorCode(3));
  expect([dialog.shown, dialog.text]).toEqual([true, '房间已满']);
  // The first dialog is hidden before its `done` shows error 3. In the opposite order, hiding
  // would close the second message as well.
  dialog.press!();
  expect([dialog.shown, dialog.text]).toEqual([true, '房间已解散']);
  dialog.press!();
  expect([dialog.shown, showToast.mock.calls]).toEqual([false, []]);
});
