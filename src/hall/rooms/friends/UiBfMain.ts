/*
 * Connects the buttons of the friends layout to the windows they open, and fills the parts that
 * depend on data: the rolling banner, the activity buttons and the player's figure. Set-up that
 * needs doing once is in init(), while reload() fetches the figure, restarts the banner and plays
 * the entrance animation. A change of the player's sex replaces the figure while the screen is
 * active.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { FunctionType } from '../../../core/config/FunctionType.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { RoleData, type RoleRow } from '../../../core/constants/RoleData.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import type { UserChange } from '../../../services/player/UserData.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { checkAccountLevel } from '../../main/checkAccountLevel.ts';
import { slideIn } from '../../main/edges.ts';
import { friendsLayout } from './mainLayout.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBfMain: UiBfMain;
  }
}

/**
 * Merged into the row type declared elsewhere, so that the banner filter in init() can read the
 * field.
 */
declare module '../../../core/tools/navigation.ts' {
  interface BtnEntryRow {
    /** The scene in which the menu entry is shown, if not in the hall's main screen. */
    scene_type?: number;
  }
}

/** The `scene_type` of the pictures in the rolling banner. */
const BANNER_SCENE = 1;
/**
 * The wider key type allows a lookup by number, and makes the compiler insist on handling a sex
 * without a row.
 */
const ROLES: Record<string, RoleRow | undefined> = RoleData;

/** Main screen for friend rooms, with buttons to create or join one. */
@window('ui_bf://UiBfMain', friendsLayout)
export class UiBfMain extends formOf(friendsLayout) {
  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_create).Click(() => showForm('UiBfCreate'));
    UIEventListener.Get(this.btn_join).Click(() => showForm('UiBfJoin'));
    UIEventListener.Get(this.btn_rooms).Click(() => this.onBtnClickRoomList());
    UIEventListener.Get(this.btn_record).Click(() => showForm('UiBfRecord'));
    UIEventListener.Get(this.btn_bag).Click(() => showForm('uiBackpack'));
    UIEventListener.Get(this.btn_setting).Click(() => showForm('UiGameSetting'));
    // The switch only decides whether the button is visible. A tap still goes through the account
    // level check, which gets visitTown() as its callback.
    this.btn_myTown.active = onOffManager.getOnff('hall_city');
    UIEventListener.Get(this.btn_myTown).Click(() => checkAccountLevel(FunctionType.town, () => this.visitTown()));
    UIEventListener.Get(this.btn_back).Click(
      () => leaveScreen(this, EventName.on_reJoin_hall, false),
      AudioName.btnclose,
    );

    this.renew();

    const pictures = rowsOf(D.btnEntry).filter(({ scene_type }) => scene_type === BANNER_SCENE);
    // Without pictures for this scene, the whole banner is hidden instead of leaving an empty
    // frame.
    this.rolling.node.active = pictures.length > 0;
    this.rolling.staysAtClosestPage = true;
    this.rolling.setItem(pictures, () => this.rolling.startMove(true));
  }

  override reload(): void {
    void this.showRole();
    this.rolling.startMove(true);
    slideIn([
      { group: this.top, fromY: 300 },
      { group: this.btnArr, fromX: 600 },
    ]);
  }

  override renew(): void {
    void hub.activityManager.checkStaticActive(this.activeBtnArr.scene_type);
  }

  onBtnClickRoomList(): void {
    showForm('UiBfMyRoom');
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    // Changes to other players or other properties don't affect the figure. An inactive screen can
    // skip the update, because reload() calls showRole() anyway.
    if (this.node.active && uid === globalData.myUid && prop === 'sex') void this.showRole();
  }

  /** Shows the figure for the player's sex. */
  private async showRole(): Promise<void> {
    const isCurrent = this.trackOpening('figure');
    const { head, sex } = me();
    // A sex of 0 counts as 1. If `head` is empty or no row matches, the method ends here and a
    // figure shown earlier stays.
    const role = head ? ROLES[sex || 1] : undefined;
    if (!role) return;

    const figure = await hub.assetHelper.load_res(role.spine, 'skeleton');
    // Checked after the await, because the sex may have changed or the screen may have closed
    // during loading. A late figure must not replace the current one.
    if (!figure || !isCurrent()) return;

    this.rolespine.figure = figure;
    this.rolespine.play(role.aniname.daiji, true);
  }

  private visitTown(): void {
    this.hide();
    hub.townBaseManager.enterSelfTown();
  }
}
