import { onOffManager } from '../../core/config/OnOffManager.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';

/** Opens a feature if the account's level allows it. Otherwise shows which level unlocks it. */
export function checkAccountLevel(functionType: number, openFeature: () => void): void {
  if (onOffManager.checkFunctionOpen(functionType)) {
    onOffManager.setRecord(functionType);
    openFeature();
    return;
  }

  const unlockLevel = onOffManager.findUnlockLevel(functionType);
  showAndSetUp('UiHallTip', (tip) => {
    tip.setTitle('提示');
    tip.setMessage(unlockLevel === -1 ? '账号未达到开启等级' : `该功能将在${unlockLevel.level}级解锁`);
    tip.setBtnText('确定');
    tip.setCloseBtnShow(false);
  });
}
