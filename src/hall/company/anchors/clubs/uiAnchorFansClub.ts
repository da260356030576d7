/*
 * Shows the list of fan clubs and leads from there into a single club. The clubs arrive through
 * `reload` when the window opens and through `refreshClubs` after a reconnect, and both end in
 * `showClubs`, which has `showClub` fill the rows. From a row, the player either buys the club's
 * card or enters the club. A purchase is confirmed by a push message, which updates the stored
 * club and then opens it in the same way as a tap.
 */
import { D } from '../../../../core/config/D.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { successOrNull, successOrShowFailure } from '../../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../../core/tools/withWaitingOverlay.ts';
import type { Club } from '../../../../core/wire/hall/clubs.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { isPush } from '../../../../core/wire/pushes.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { showPlayer } from '../../../../services/player/showPlayer.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { askToJoin } from './cardQuestions.ts';
import { dateText, isCardPermanent, isCardValid, isLeader } from './clubs.ts';

const lineStyle = { anchor: [0, 0.5], align: 'left', fit: 'cut' } as const;

/**
 * The two buttons share one place; `showClub` activates the one that fits the player's membership.
 */
const clubRow = rowCard(
  { size: [900, 108] },
  {
    'head@Sprite': image('art://face-01', { at: [-386, 0], size: [84, 84] }),
    'anchorName@Label': text('', { ...lineStyle, at: [-324, 22], size: [420, 36], fontSize: 26, weight: 700 }),
    'anchorTitle@Label': text('', { ...lineStyle, at: [-324, -20], size: [420, 30], fontSize: 22, color: INK.second }),
    'card@Sprite': image(null, { at: [176, 14], size: [104, 52] }),
    'term@Label': text('', { at: [176, -32], size: [200, 26], fit: 'shrink', fontSize: 20, color: INK.second }),
    'btn_join@': btn('加入', { at: [358, 0], size: [150, 62] }),
    'btn_enter@': btn('进入', { at: [358, 0], size: [150, 62], color: 'jade' }),
  },
);

const layout = dialog(
  { size: [1000, 630], title: '粉丝团' },
  {
    'view@ListView': list({ at: [-8, -31], size: [900, 496], item: clubRow, empty: '还没有主播开设粉丝团' }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  // Makes the name of the window and the type of its class known to functions such as `showForm`.
  interface Forms {
    uiAnchorFansClub: uiAnchorFansClub;
  }
}

/**
 * Lists the streamers' fan clubs. Players join a club by buying its card, but they can also open clubs that they
 * haven't joined.
 */
@window('hall_anchors://uiAnchorFansClub', layout)
export class uiAnchorFansClub extends formOf(layout) {
  /**
   * The list, the tap handlers and the window of a single club work with these same objects, so a
   * change to one of them is visible everywhere.
   */
  private clubs: Club[] = [];
  /**
   * One guard for the whole list, since a row and its button both enter the club.
   */
  private readonly entering = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    // The list of clubs is opened from the streamers' menu, so closing it leads back there.
    UIEventListener.Get(this.btnClose).Click(() => {
      this.hide();
      showForm('uiAnchorMain');
    }, AudioName.btnclose);
  }

  override reload(clubs: Club[] = []): void {
    this.showClubs(clubs);
  }

  /** The notification about joining may get lost if the connection drops, so the clubs are fetched again. */
  override renew(): void {
    void this.refreshClubs();
  }

  private async refreshClubs(): Promise<void> {
    // Has to be taken before the request, so that a late reply can be recognized if the window was
    // closed or opened again in the meantime.
    const isCurrent = this.trackOpening();
    const reply = successOrNull(await hub.fansClubHelper.getFansClubList());
    // A failure is not reported here, as the player didn't ask for this request. The old list
    // simply stays.
    if (!reply || !isCurrent()) return;
    this.showClubs(reply.fanclub_list);
  }

  private showClubs(clubs: Club[]): void {
    this.clubs = clubs;
    this.view.show('clubs', clubs, (node, club) => this.showClub(node, club));
  }

  /** Handles the notification that the player has joined a club. */
  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, card: unknown): void {
    // While the list is hidden, the message is ignored, or a purchase made in another window would
    // bring up the club from here.
    if (!isPush(Hall.clubCardChanged, id, card) || !this.node.active) return;

    const club = this.clubs.find((other) => other.id === card.id);
    if (!club) return;

    // The fields are written into the existing object instead of replacing it, because the rows
    // hold on to it. The update of the list has to follow, as it draws from these values.
    club.begin_time = card.begin_time;
    club.end_time = card.end_time;
    club.type = card.type;
    this.view.notifyUpdate();

    hub.UiToast.showToast('加入粉丝团成功');
    void this.openClub(club);
  }

  private showClub(node: Node, club: Club): void {
    const { head, anchorName, anchorTitle, card, term, btn_join, btn_enter } = fieldsOf(node, clubRow);
    // A club that is missing from the table still gets a row, with empty texts.
    const { anchor_uid = 0, anchor_name = '' } = D.fans[club.id] ?? {};
    const { cover_picture_show: streamerTitle = '', fans_dp: cardPicture = '' } = D.fans[club.id] ?? {};
    // Leaders count as members whatever the end time of their card is.
    const isMember = isLeader(club) || isCardValid(club);

    void showPlayer(anchor_uid, { head });
    anchorName.text = anchor_name;
    anchorTitle.text = streamerTitle;

    // The club's card is darkened until the player has joined.
    void hub.util_ui.setStatic(card, { url: cardPicture }, null);
    card.color = isMember ? '#ffffff' : '#9a8f8a';
    term.text = describeTerm(club);

    btn_join.active = !isMember;
    UIEventListener.Get(btn_join).Click(() => askToJoin(club.id));

    // Players can also open a club that they haven't joined, with a tap on its row.
    const openOnce = () => void this.entering.run(() => this.openClub(club));
    btn_enter.active = isMember;
    UIEventListener.Get(btn_enter).Click(openOnce);
    UIEventListener.Get(node).Click(openOnce);
  }

  private async openClub(club: Club): Promise<void> {
    const isCurrent = this.trackOpening();
    const reply = successOrShowFailure(await withWaitingOverlay(hub.fansClubHelper.getFansClubInfo(club.id)));
    if (!reply || !isCurrent()) return;
    // The list closes only once the details have arrived, so after a failed request the player is
    // still here and can try again.
    this.hide();
    // The club itself is passed along, not a copy, so changes made in the next window also reach
    // this object.
    showForm('uiAnchorFansClubInfo', reply.info, club);
  }
}

/**
 * The order of the checks matters. A permanent card also counts as valid, so without the earlier
 * check its end time of -1 would be formatted as a date around the start of 1970. What remains at
 * the end is either a time in the past, for an expired card, or 0 if the player has never had one.
 */
function describeTerm(club: Club): string {
  if (isLeader(club)) return '我的粉丝团';
  if (isCardPermanent(club)) return '永久有效';
  if (isCardValid(club)) return `${dateText(club.end_time)}到期`;
  return club.end_time ? '灯牌已过期' : '未加入';
}
