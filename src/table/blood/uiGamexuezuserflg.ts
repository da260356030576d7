import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { doneOrTold } from '../../services/shared/replies.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamexuezuserflg: uiGamexuezuserflg;
  }
}

const layout = screen({ 'huanzhuo@': btn('换桌', { at: [430, -130], size: [180, 66], icon: 'art://glyph-refresh' }) });

/** Who has won needs not wait for the others: another desk is a tap away. */
@window('ui_blood://uiGamexuezuserflg', layout)
export class uiGamexuezuserflg extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.huanzhuo).Click(() => void this.changeDesk());
  }

  private async changeDesk(): Promise<void> {
    if (!(globalData.gameData as mjDataBase).is_GoldFly) {
      hub.UiToast.showToast('游戏过程中不能退出');
      return;
    }
    if (!doneOrTold(await request(113014, {}, { key: globalData.deskID }))) return;
    // Nothing of the old desk may open over the new one.
    globalData.gameClient?.clearCacheoper();
    this.hide();
    const isAllowed = await new Promise<boolean>((done) => void hub.doubleCardHelper.canshowDoubleCard(done));
    if (!isAllowed) {
      hub.deskManager.goldAgainPlayGame();
      return;
    }
    eventMananger.sendEvent(EventName.gold_re_start_match);
    hub.uiManager.getUiFrm('uigameDoubleStart', (form) => {
      form.show();
      form.setData(globalData.goldSiteID);
      form.setStartGameFun(() => {
        form.hide();
        hub.deskManager.goldAgainPlayGame();
      });
    });
  }
}
