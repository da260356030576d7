import { screenRectOf } from '../../engine/dom/screenRectOf.ts';
import { hub } from '../../hub.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';

/** How long the animation of an opening dialog takes, in seconds. */
const OPEN_TIME = 0.5;

const showDistances = () => showForm('uibfgpsinfo');

/**
 * Opens the window that shows how far the friends at the table are from each other. On a mini-game platform, it stays
 * closed for players who have refused access to their own position.
 */
export async function showPositions(): Promise<void> {
  if (!hub.miniGame.isMiniGame) {
    showDistances();
    return;
  }

  const settings = await hub.miniGame.getSetting();
  // Undefined if the player hasn't been asked yet whether the game may use their location.
  const isAllowed = settings?.authSetting['scope.userFuzzyLocation'];
  if (isAllowed === false) {
    offerSettings();
    return;
  }

  showDistances();
  if (isAllowed === undefined) explainPermission();
}

/** Tells the player that the game needs access to their position, which the platform will request. */
function explainPermission(): void {
  showAndSetUp('UigpsTip', (tip) => {
    const hide = () => tip.hide();
    tip.setTitle('提示');
    tip.setCancelClickListener(hide);
    tip.setBtnText('确定', '取消');
    tip.setMessage('您暂未开启定位功能权限，请前往设置进行授权。');
    tip.setOkClickListener(hide);
  });
}

/**
 * Offers to open the platform's settings, where a player who has refused access to their position can still allow it.
 */
function offerSettings(): void {
  showAndSetUp('UigpsTip', (tip) => {
    const hide = () => tip.hide();
    tip.setTitle('提示');
    tip.setCancelClickListener(hide);
    tip.setBtnText('去设置', '取消');
    tip.setMessage('您暂未开启定位功能权限，是否前往设置进行授权？');

    // Only a button of the platform can open the platform's settings. The dialog's own button therefore does nothing,
    // and is covered by the platform's button once the dialog has opened.
    tip.setOkClickListener(() => {});
    const coverButton = () => hub.miniGame.createOpenSettingButton(hide, screenRectOf(tip.getOkbtn()));
    tip.scheduleOnce(coverButton, OPEN_TIME);
  });
}
