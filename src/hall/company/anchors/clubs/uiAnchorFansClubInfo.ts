import { D } from '../../../../core/config/D.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { showNoReply } from '../../../../core/tools/errorMessages.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { successOrNull, successOrShowFailure } from '../../../../core/tools/replies.ts';
import type { Club, Trend } from '../../../../core/wire/hall/clubs.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { isPush } from '../../../../core/wire/pushes.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { askToConfirm } from '../../../../net/questions.ts';
import { request } from '../../../../net/request.ts';
import { showPlayer } from '../../../../services/player/showPlayer.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { setText } from '../../../../ui/kit/elements/basic.ts';
import { askToEquip, askToJoin } from './cardQuestions.ts';
import { clubLayout } from './clubLayout.ts';
import { type ClubInfo, expiryText, isCardPermanent, isCardValid, isLeader } from './clubs.ts';
import { openClubs } from './openClubs.ts';
import { showTrend } from './trendRow.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiAnchorFansClubInfo: uiAnchorFansClubInfo;
  }
}

const LIKE = 1;
const UNLIKE = 2;

/** A single fan club: its streamer, its card, and the hands that the streamer has shared. */
@window('hall_anchors://uiAnchorFansClubInfo', clubLayout)
export class uiAnchorFansClubInfo extends formOf(clubLayout) {
  private club: Club = { id: 0, type: 0, begin_time: 0, end_time: 0 };
  /** Id of the club whose card the player has equipped, 0 for none; null until it is known. */
  private equippedClubId: number | null = null;
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_menu).Click(() => this.setMenuOpen(!this.menu.active));
    UIEventListener.Get(this.menu_mask).Click(() => this.setMenuOpen(false));
    UIEventListener.Get(this.btn_leave).Click(() => void this.leave());

    UIEventListener.Get(this.btn_buy).Click(() => this.buy());
    UIEventListener.Get(this.btn_card).Click(() => void this.askToChangeCard());
    UIEventListener.Get(this.btnClose).Click(() => this.goBack(), AudioName.btnclose);
  }

  override reload(info: ClubInfo, club: Club): void {
    const { user_num: memberCount, logs: sharedWins } = info;
    const { fans_name: clubName = '', fans_show: cardPicture } = D.fans[club.id] ?? {};
    const { anchor_uid = 0, anchor_name = '', anchor_show: description = '' } = D.fans[club.id] ?? {};
    this.club = club;
    this.setMenuOpen(false);
    this.title.text = clubName;

    // The streamer
    void showPlayer(anchor_uid, { head: this.head });
    this.authentication.text = anchor_name;
    this.anchorPeople.text = `成员 ${memberCount}人`;
    this.anchorInfo.text = `<color=#4C5EA7>${description}</color>`;
    this.about.scrollTo({ y: 0 });

    // The hands that the streamer has shared
    const reopen = () => showForm('uiAnchorFansClubInfo', info, club);
    this.view.show('hands', sharedWins, (node, trend) => {
      showTrend(node, trend, () => void this.toggleLike(trend), reopen);
    });
    this.nothing.active = !sharedWins.length;

    // The club's card
    void hub.util_ui.setStatic(this.cardIcon, { url: cardPicture }, null);
    void this.setFansCardState();
  }

  /** The purchase notification may get lost if the connection drops, so the card's state is fetched again. */
  override renew(): void {
    void this.refreshCard();
  }

  private async refreshCard(): Promise<void> {
    const isCurrent = this.trackOpening();
    const reply = successOrNull(await hub.fansClubHelper.getFansClubList());
    const club = reply?.fanclub_list.find(({ id }) => id === this.club.id);
    if (!club || !isCurrent()) return;
    Object.assign(this.club, club);
    void this.setFansCardState();
  }

  /** Fetches which club's card the player has equipped. */
  private async setFansCardState(): Promise<void> {
    const isCurrent = this.trackOpening();
    this.equippedClubId = null;
    this.showCard();

    const reply = successOrNull(await hub.fansClubHelper.getUserFansCardState([globalData.myUid]));
    if (!reply || !isCurrent()) return;

    this.equippedClubId = reply.id[0] ?? 0;
    this.showCard();
  }

  private showCard(): void {
    const { club, equippedClubId } = this;
    this.state.text = cardStateText(club, equippedClubId);
    setText(this.btn_buy, isCardValid(club) ? '续费' : '加入');
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, card: unknown): void {
    if (!isPush(Hall.clubCardChanged, id, card) || !this.node.active) return;

    if (card.id === this.club.id) {
      this.club.begin_time = card.begin_time;
      this.club.end_time = card.end_time;
      this.club.type = card.type;
    }

    void this.setFansCardState();
    hub.UiToast.showToast('粉丝灯牌购买成功');
  }

  // ---- buttons

  private setMenuOpen(isOpen: boolean): void {
    this.menu.active = this.menu_mask.active = isOpen;
  }

  private goBack(): void {
    this.hide();
    void openClubs();
  }

  private buy(): void {
    const { club } = this;
    if (isLeader(club)) hub.UiToast.showToast('您是团长,无需在续费');
    else if (isCardPermanent(club)) hub.UiToast.showToast('您的粉丝灯牌永久有效，无需续费');
    else askToJoin(club.id, isCardValid(club));
  }

  private async askToChangeCard(): Promise<void> {
    const { club } = this;
    if (!isCardValid(club)) return hub.UiToast.showToast('未获得粉丝灯牌');

    const isCurrent = this.trackOpening();
    // If it isn't known which card is equipped, fetch it again, because the previous request may have failed.
    if (this.equippedClubId === null) await this.setFansCardState();
    if (!isCurrent()) return;

    if (this.equippedClubId === null) {
      showNoReply();
      return;
    }

    const isEquipped = this.equippedClubId === club.id;
    askToEquip(club, isEquipped, () => void this.toggleCard(club.id));
  }

  private async toggleCard(clubId: number): Promise<void> {
    if (this.requests.isBusy) return;

    const reply = await this.requestOnce(() => hub.fansClubHelper.wearFansCard(clubId));
    // Close the dialog even if the request failed: the card may have changed anyway, and a second tap would change it
    // back.
    hub.uiManager.HideFrm('uiAnchorTips');
    void this.setFansCardState();
    if (reply) hub.UiToast.showToast(reply.id === clubId ? '佩戴灯牌成功' : '卸下灯牌成功');
  }

  private async leave(): Promise<void> {
    const { club } = this;
    this.setMenuOpen(false);

    if (isLeader(club)) return hub.UiToast.showToast('您是团长,不可退团');
    // A player without a valid card isn't a member, so there is nothing to leave.
    if (!isCardValid(club)) return this.goBack();

    const message = `您当前的粉丝灯牌有效期${expiryText(club.end_time)},退团后不可在装备粉丝灯牌,入团费不予退还`;
    const isCurrent = this.trackOpening();
    const isConfirmed = await askToConfirm({ message, ok: '确认退团', cancel: '取消' });
    if (!isConfirmed || !isCurrent()) return;

    const reply = await this.requestOnce(() => hub.fansClubHelper.leaveFansClub(club.id));
    if (!reply) return;

    hub.UiToast.showToast('退出成功');
    if (isCurrent()) this.goBack();
  }

  private async toggleLike(trend: Trend): Promise<void> {
    const isLiked = trend.is_help === 1;
    const like = { id: this.club.id, log_id: trend.log_id, opt: isLiked ? UNLIKE : LIKE };
    const reply = await this.requestOnce(() => request(Hall.likeClubPost, like));
    if (!reply) return;

    trend.is_help = reply.is_help;
    trend.help_num = reply.help_num;
    this.view.notifyUpdate();
  }

  /**
   * Runs one request at a time and ignores taps meanwhile. Returns null if the tap was ignored or the request failed.
   */
  private requestOnce<R extends { ret: number; err_id?: number }>(
    sendRequest: () => Promise<R | null>,
  ): Promise<R | null> {
    return this.requests.run(async () => successOrShowFailure(await sendRequest()));
  }
}

/**
 * Describes whether the player has the club's card, and whether it is equipped. `equippedClubId` is null while it is
 * unknown.
 */
function cardStateText(club: Club, equippedClubId: number | null): string {
  if (!isCardValid(club)) return '未获得';
  if (equippedClubId === null) return '';
  return equippedClubId === club.id ? '已佩戴' : '未佩戴';
}
