import { onOffManager } from '../../core/config/OnOffManager.ts';
import { hub } from '../../hub.ts';

/** Opens a feature if the account's level allows it. Otherwise shows which level unlocks it. */
export function checkAccountLevel(id: number, open: () => void): void {
  if (onOffManager.checkFunctionOpen(id)) {
    onOffManager.setRecord(id);
    open();
    return;
  }
  const row = onOffManager.findUnlockLevel(id);
  hub.uiManager.getUiFrm('UiHallTip', (tip) => {
    tip.show();
    tip.setTitle('提示');
    tip.setMessage(row === -1 ? '账号未达到开启等级' : `该功能将在${row.level}级解锁`);
    tip.setBtnText('确定');
    tip.setCloseBtnShow(false);
  });
}
