import { ManagerHelper } from '../../../../core/cache/ManagerHelper.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { hub } from '../../../../hub.ts';
import { CanjuData, type LoginReply } from './CanjuData.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    canjuManager: CanjuManager;
  }
}

const AREA = '9998';

/** Logs the player in to the puzzle service. */
export class CanjuManager extends ManagerHelper {
  override on_account_change(): void {
    super.on_account_change();
    hub.canjuData.stop();
    hub.canjuData = new CanjuData();
  }

  /** Logs the player in to the puzzle service. Returns false if that fails, or if the account has changed. */
  async canjuLogin(): Promise<boolean> {
    const { canjuData } = hub;
    const wasSignedWithToken = !!canjuData.u_token;
    const params = { uid: `tavo_${globalData.myUid}`, area: AREA, stone: '0', chk: this.getQueryString('chk') };
    const response = await hub.canjuService.Http_1_1(params);

    // If the account has changed in the meantime, the response is for the previous one.
    const hasAccountChanged = canjuData !== hub.canjuData;
    if (hasAccountChanged) return false;

    if (response?.status === 0) {
      canjuData.signedIn(response.data as LoginReply, AREA, this.getQueryString('nick'));
      return true;
    }

    // Every request is signed with the token of the previous login. If the service has refused it, try again without.
    canjuData.u_token = '';
    const wasTokenRefused = !!response && wasSignedWithToken;
    if (!wasTokenRefused) return false;
    return this.canjuLogin();
  }

  /** Reads a value from the query with which the mini-game was opened. Elsewhere, there is no such query. */
  getQueryString(name: string): string {
    if (!hub.miniGame.isMiniGame) return '';
    const fields = Object.entries(hub.miniGame.getStartQuery().query ?? {});
    const [, value = ''] = fields.find(([key]) => key.toLowerCase() === name.toLowerCase()) ?? [];
    return String(value);
  }
}
