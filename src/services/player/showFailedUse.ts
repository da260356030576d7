import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { hub } from '../../hub.ts';

/** Shows why the server has refused to use an item, and then that the use has failed. */
export const showFailedUse = ({ err_id }: { err_id?: number }): void =>
  showErrorCode(err_id, () => hub.UiToast.showToast('使用失败'));
