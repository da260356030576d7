/*
 * Presents the final result of a friend room with a card for each player and the viewer's own
 * experience, and lets them copy it, leave or play again. `reload` has to run first: it stores the
 * room in `shownRoom` and fills the cards. `showResult` then reveals the panel and takes the
 * experience from that stored room. `setbtn_showrecord` switches between the panel and the single
 * button that leads to it. `playAgain` uses the id that `reload` has kept in `roomId`, and
 * `copyResult` uses the stored room.
 */
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { formatDate } from '../../core/tools/times.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { FriendRoomResult } from '../../core/wire/hall/friendsRooms.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { copyReport, formatPoints } from '../../services/friends/report.ts';
import { ruleLines } from '../../services/friends/ruleTexts.ts';
import { showPlayer } from '../../services/player/showPlayer.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { dim, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { progress } from '../../ui/kit/elements/inputs.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card, panel } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { mjTools } from '../mjTools.ts';
import { showLevel } from './levelBar.ts';
import { addHiddenSeatSlots } from './slots.ts';
import { nextButtonPosition } from './uibfRoomInfo.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uibfresult: uibfresult;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    /**
     * The payload is one array instead of three arguments, in the order in which `playAgain` fills
     * it.
     */
    on_gamebf_againgame: [room: [bf_id: number, game_id: number, state: number]];
  }
}

/**
 * Indexed by the result of `site_2_fengIdx`. The words are also the endings of the picture names,
 * so they can't be changed alone.
 */
const WINDS = ['east', 'south', 'west', 'north'] as const;
const WON_COLOR = '#E86647';
const LOST_COLOR = '#4391F1';

const playerCard = card(
  { size: [226, 270] },
  {
    'imgHead@Sprite': image('art://face-01', { at: [0, 56], size: [100, 100] }),
    'flgzhuang@Sprite': image('art://tiles/mark-east', { at: [-82, 104], size: [40, 40] }),
    'win@': image('art://item-medal-gold', { at: [78, 94], size: [64, 64] }),
    'name@Label': nick(210, { at: [0, -16], fontSize: 26, weight: 700 }),
    'uid@Label': text('', { at: [0, -46], fontSize: 20, color: INK.second }),
    'lbCoin@Label': text('', { at: [0, -92], fontSize: 44, weight: 900 }),
  },
);

const infoStyle = { anchor: [0, 0.5], fontSize: 22, color: INK.second } as const;

const layout = screen({
  'bg@': dim(),
  'result@': panel(
    { size: [1080, 640], title: '房间结算' },
    {
      'lb_room@Label': text('', { at: [-500, 214], ...infoStyle, weight: 700 }),
      'lb_rule@Label': text('', {
        at: [-500, 182],
        ...infoStyle,
        size: [1000, 28],
        fit: 'shrink',
        align: 'left',
        fontSize: 20,
      }),
      'players@': autoLayout({ at: [0, 20], layout: { spacingX: 18 } }, {}),
      'lb_level@Label': text('', { at: [-330, -150], fontSize: 22, weight: 700 }),
      'bar@ProgressBar': progress({ at: [0, -150], size: [560, 22], light: true }),
      'lb_next@Label': text('', { at: [330, -150], fontSize: 22, weight: 700 }),
      'lb_gain@Label': text('', { at: [0, -182], fontSize: 20, color: INK.second }),
      buttons: autoLayout(
        { at: [0, -248], layout: { spacingX: 22 } },
        {
          'btn_back@': closeOnTap(btn('返回大厅', { color: 'paper', size: [200, 70] })),
          'btn_feedback@': btn('反馈', { color: 'paper', size: [150, 70] }),
          'btn_copy@': btn('复制战绩', { color: 'jade', size: [200, 70] }),
          'btn_again@': btn('再来一局', { size: [230, 76] }),
        },
      ),
    },
  ),
  'btn_look@': roundBtn('art://glyph-eye', { size: [64, 64], edge: { right: 24, bottom: 24 } }),
  'btn_showrecord@': btn('查看战绩', { size: [260, 80] }),
});

/** Window with the final result of a friend room. Before it opens, players can look at the last hand. */
@window('ui_bf_table://uibfresult', layout)
export class uibfresult extends formOf(layout) {
  private shownRoom: FriendRoomResult | null = null;
  /** Id of the finished room. It is stored here, because a login after a reconnect clears the room's data. */
  private roomId = 0;
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.btn_feedback.active = !env.native;
    // No positions are passed, because `players` is an auto layout that arranges the cards itself.
    addHiddenSeatSlots(this.players, playerCard);

    UIEventListener.Get(this.btn_showrecord).Click(() => this.showResult());
    // While this button is held, the result is hidden, so that players can see the last hand.
    UIEventListener.Get(this.btn_look).Press((isHeld) => {
      // The button is next to `result` in the layout, not inside it, so it stays visible while
      // held and can report its release.
      this.bg.active = !isHeld;
      this.result.active = !isHeld;
    });

    // Tells the other listeners that the room is finished; the window with the distances, for
    // example, hides itself. This window closes through `closeOnTap` in the layout.
    const closeRoom = () => eventMananger.sendEvent(EventName.on_gamebf__closeroom);
    UIEventListener.Get(this.btn_back).Click(closeRoom, AudioName.btnclose);
    UIEventListener.Get(this.btn_again).Click(() => void this.requests.run(() => withWaitingOverlay(this.playAgain())));
    UIEventListener.Get(this.btn_copy).Click(() => void this.copyResult());
    UIEventListener.Get(this.btn_feedback).Click(() => {
      showForm('UiHallFeedback');
    });
  }

  /** Shows either the result, or only a button that opens it, so that players can first look at the last hand. */
  setbtn_showrecord(isButtonShown: boolean): void {
    this.btn_showrecord.active = isButtonShown;
    this.btn_showrecord.setPosition(...nextButtonPosition());

    // The background, the look button and the panel belong together and are shown exactly when
    // `btn_showrecord` isn't.
    const isResultShown = !isButtonShown;
    this.bg.active = isResultShown;
    this.btn_look.active = isResultShown;
    this.result.active = isResultShown;
  }

  /**
   * Fills the texts and cards, but leaves open whether the panel or only its button is visible,
   * and doesn't touch the experience. Callers therefore follow up with `setbtn_showrecord` or
   * `showResult`. The room id is 0 if neither `bfID` nor `entergame` has one.
   */
  override reload(room: FriendRoomResult): void {
    this.shownRoom = room;
    // If the connection was down when the room ended, the result arrives after a login, which has cleared `bfID`.
    this.roomId = globalData.bfID || (globalData.entergame?.bfID ?? 0);

    const { jushu: playedHands, max_jushu: maxHands, bf_pwd: roomNumber, rule, game_id, players } = room;
    // `end_time` is in seconds, and the date is formatted from milliseconds.
    const endTime = formatDate('yyyy-MM-dd hh:mm', room.end_time * 1000);

    this.lb_room.text = `房号 ${roomNumber}    局数 ${playedHands}/${maxHands}    ${endTime}`;
    this.lb_rule.text = ruleLines(rule, game_id);

    // If all players have 0 points, nobody has won.
    const highestScore = Math.max(...players.map(({ score }) => score));
    // Only one player gets the medal. If several share the highest score, it is the one at the
    // lowest site: 20, 20, -40, 0 gives site 0.
    const winnerSite = highestScore > 0 ? players.findIndex(({ score }) => score === highestScore) : -1;

    // The loop runs over the cards instead of the players, so that cards without a player are
    // hidden again when the window is reused for a smaller room.
    for (const [site, cardNode] of this.players.children.entries()) {
      const isOccupied = !!players[site]?.user_id;
      cardNode.active = isOccupied;
      if (isOccupied) this.showPlayer(cardNode, site, site === winnerSite);
    }
  }

  /**
   * Needs a stored room and an occupied site, both of which `reload` makes sure of before the
   * call.
   */
  private showPlayer(cardNode: Node, site: number, isWinner: boolean): void {
    const { players, owner_id: roomOwner } = this.shownRoom!;
    const { user_id: playerId, score } = players[site]!;
    const { imgHead, flgzhuang: wind, win, name, uid, lbCoin } = fieldsOf(cardNode, playerCard);

    void showPlayer(playerId, { head: imgHead, name });
    const ownerText = playerId === roomOwner ? ' 房主' : '';
    uid.text = `账号:${playerId}${ownerText}`;

    // Only mahjong players have a wind.
    wind.node.active = !globalData.getMjconfig()?.table?.isNotMahjong;
    wind.picture = pictureAt(`art://tiles/mark-${WINDS[mjTools.site_2_fengIdx(site)]}`);

    // The layout names no component for `win`, so the field is the node itself, while the wind is
    // a sprite and is switched through `.node`.
    win.active = isWinner;
    // Puts a space after the minus sign, so that "-12" becomes "- 12".
    lbCoin.text = formatPoints(score).replace('-', '- ');
    // A score of 0 also gets the color for losses.
    lbCoin.color = score > 0 ? WON_COLOR : LOST_COLOR;
  }

  /** Opens the result of the friend room, with the player's new experience. Onlookers don't gain any. */
  showResult(): void {
    this.setbtn_showrecord(false);
    // Onlookers have the site -1, for which the list has no entry. The result is also `undefined`
    // if no room has been stored yet.
    const ownExp = this.shownRoom?.exp[globalData.mySite];
    for (const { node } of [this.bar, this.lb_level, this.lb_next, this.lb_gain]) node.active = !!ownExp;
    // `ownExp` can only exist if there is a stored room, which is why `shownRoom` needs no further
    // check here.
    if (ownExp) showLevel(this, this.shownRoom!.jushu, ownExp);
  }

  /** Opens a new room with the same players. */
  async playAgain(): Promise<void> {
    // Has to be taken before the request, because the player can leave the window while the new
    // room is being created.
    const isCurrent = this.trackOpening();
    const room = await hub.stateRoomService.againStateRoom({ bf_id: this.roomId });
    // Without a new room the window stays open and unchanged, so the player can still go back or
    // try again.
    if (!room) return;

    const hasLeftMeanwhile = !isCurrent();
    if (hasLeftMeanwhile) {
      // Leave the new room, so that nobody waits for the player and they can enter other rooms.
      void hub.stateRoomService.leaveStateRoom({ bf_id: room.bf_id, exit: 0 });
      return;
    }

    // The old room's data is cleared before the events, so that nothing their listeners store
    // about the new room is lost.
    hub.stateRoomManger.clearbfData();
    eventMananger.sendEvent(EventName.on_gamebf_againgame, [room.bf_id, room.game_id, room.state]);
    eventMananger.sendEvent(GmeventName.g_againInit, 1);
    this.hide();
  }

  /** Copies the result of the friend room as text, starting with the winner. */
  private async copyResult(): Promise<void> {
    const room = this.shownRoom;
    if (!room) return;
    // `filter` returns a new array, so sorting it doesn't disturb `room.players`, where the index
    // is the site. Scores of 5, -8 and 3 are copied as 5, 3, -8.
    const players = room.players.filter(({ user_id }) => user_id).sort((a, b) => b.score - a.score);
    await copyReport(room, players);
  }
}
