import { showQuestion } from '../../../net/questions.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { backToLobby } from '../board/deskControls.ts';

/** Asks whether to return to the lobby. */
export function askToLeave(result: UiFrmBase, board: c10ttlGameDesk): void {
  showQuestion({ message: '是否退出房间？', ok: '确定', cancel: '取消' }, () => {
    result.hide();
    backToLobby(board);
  });
}
