import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClientOrNull, tableDataOrNull } from '../../core/state/openTable.ts';
import { successOrShowFailure } from '../../core/tools/replies.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import type { FriendsRoom } from '../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { ruleLines } from '../../services/friends/ruleTexts.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn, subtitleOf } from '../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../ui/kit/elements/countDownTo.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { mjClientBase } from '../client/mjClientBase.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { mjTools } from '../mjTools.ts';
import { ReadyState } from '../protocol/codes.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { atSeats, elementsAtSeats, positionBesidePanel, tablePlaceOf } from '../screens/SeatPlace.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uibfRoomInfo: uibfRoomInfo;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    g_show_gps: [];
  }
}

/** Time after which the next hand begins without waiting for the player, in seconds. */
const AUTO_START_TIME = 12;
/** Width of the badge for a player who is ready. */
const BADGE_WIDTH = 84;
/**
 * Positions of this badge for players with tiles next to their panel, relative to the panel's center: above the player's
 * own panel, and below the portrait of the player at the top.
 */
const POSITIONS_OFF_TILES: Record<number, readonly [x: number, y: number] | undefined> = { 0: [28, 54], 2: [-84, -60] };
/** How long the room's rules stay visible after a short tap, in seconds. */
const MIN_RULES_TIME = 3;
/** Size of a line in the list of the room's rules, and the maximum number of lines in a column. */
const RULE_SIZE = { width: 250, height: 33 };
const MAX_ROWS = 16;
/** Space above and below the list of the room's rules. */
const RULES_PADDING = 18;
/**
 * Position of the button for the next hand. It isn't in the middle of the table, because the result of the last hand is
 * shown there.
 */
const NEXT_BUTTON_POSITION = [300, -150] as const;
export const nextButtonPosition = () => globalData.getMjconfig()?.table?.nextAt ?? NEXT_BUTTON_POSITION;

/** Returns the position of the badge for a player who is ready, relative to the center of their panel. */
function badgePosition(view: View): readonly [x: number, y: number] {
  // Some tables have the panels elsewhere, without tiles next to them.
  const isMoved = 'at' in (tablePlaceOf(view) ?? {});
  const positionOffTiles = isMoved ? undefined : POSITIONS_OFF_TILES[view];
  return positionOffTiles ?? positionBesidePanel(view, BADGE_WIDTH);
}

const iconButton = (icon: string) => roundBtn(`art://glyph-${icon}`, { size: [56, 56], hidden: true });

const layout = screen({
  buttons: autoLayout(
    { edge: { right: 92, top: 18 }, size: [300, 56], layout: { spacingX: 6, align: 'end', fit: false } },
    {
      'btn_record@': iconButton('record'),
      'btn_gps@': iconButton('location'),
      'btn_face@': iconButton('chat'),
      'btn_rule@': iconButton('info'),
    },
  ),
  'readys@': atSeats((view) => ({
    mark: badge('已准备', 'jade', { at: badgePosition(view), hidden: true }),
  })),
  'btn_next@': btn('下一局', { size: [240, 76], sub: ' ', hidden: true }),
  'rules@': darkPanel({ alpha: 1, size: [0, 0], anchor: [1, 1], edge: { right: 92, top: 84 }, hidden: true }, {}),
  // The same rules, for players who wait for the first hand. On the right, they would cover the friends to invite.
  'waitingRules@': darkPanel({ size: [0, 0], anchor: [0, 1], edge: { left: 24, top: 88 }, hidden: true }, {}),
});

/**
 * Additional buttons at the table of a friend room: for its rules, the scores, the players' positions, chat, and the
 * next hand.
 */
@window('ui_bf_table://uibfRoomInfo', layout)
export class uibfRoomInfo extends formOf(layout) {
  private stopCountdown: Stop = () => {};
  /** Until when the room's rules stay visible after a tap, in milliseconds. */
  private rulesVisibleUntil = 0;

  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_next).Click(this.startNextHand);
    UIEventListener.Get(this.btn_record).Click(() => void this.showRecord());
    UIEventListener.Get(this.btn_gps).Click(showPositions);
    UIEventListener.Get(this.btn_face).Click(() => eventMananger.sendEvent(EventName.on_gamebf_room_chat, 2));
    UIEventListener.Get(this.btn_rule).Press((isHeld) => this.showRules(isHeld));
  }

  /** Hides all buttons and marks that belong to a hand. Only the button for the room's rules stays. */
  removeHandParts(): void {
    this.setcloseTime();
    this.set_readysActive(false);
    this.waitingRules.active = false;
    for (const button of [this.btn_next, this.btn_record, this.btn_gps, this.btn_face]) button.active = false;
  }

  /** Shows or hides the button for the next hand. Onlookers never see the button, because nobody waits for them. */
  SetNextBtnActive(on: boolean): void {
    this.btn_next.setPosition(...nextButtonPosition());
    this.btn_next.active = on && globalData.mySite >= 0;
  }

  SetbtnRecordActive(on: boolean): void {
    this.btn_record.active = on;
  }

  setFaceActive(on: boolean): void {
    this.btn_face.active = on;
  }

  setgpsActive(on: boolean): void {
    this.btn_gps.active = on;
  }

  /** Starts the countdown on the button for the next hand. */
  setUpdateTime(): void {
    const startTime = serverTime.now() / 1000 + AUTO_START_TIME;
    const write = (secondsLeft: number) => `${secondsLeft}S后自动开始下局`;
    this.stopCountdown = countDownTo(this, subtitleOf(this.btn_next), startTime, { write, done: this.startNextHand });
  }

  /** Stops the countdown on the button for the next hand. */
  setcloseTime(): void {
    this.stopCountdown();
  }

  /** Marks a player as ready for the next hand. */
  set_oneready(site: Seat): void {
    const readyMark = elementsAtSeats(this.readys)[mjTools.site_2_index(site)];
    this.readys.active = true;
    if (readyMark) readyMark.active = true;
  }

  /** Shows or hides the layer for the marks of players who are ready. The marks themselves are hidden at first. */
  set_readysActive(on: boolean): void {
    this.readys.active = on;
    for (const mark of elementsAtSeats(this.readys)) mark.active = false;
  }

  /** Stores the room's rules in the panels that show them, and shows the button for the rules. */
  setBfRuleinfo({ rule, game_id }: Pick<FriendsRoom, 'rule' | 'game_id'>): void {
    this.btn_rule.active = true;
    const lines = ruleLines(rule, game_id, '\n').split('\n');
    fillRules(this.rules, lines);
    fillRules(this.waitingRules, lines);
  }

  /**
   * Shows the rules until the first hand begins, so that players know what they agree to. If there are too many, they
   * would cover a seat, and players have to press the button.
   */
  showRulesWhileWaiting(): void {
    const { width } = transformOf(this.waitingRules);
    this.waitingRules.active = width <= RULE_SIZE.width;
  }

  /** Shows the rules while the button is held, and at least for a few seconds after it was pressed. */
  private showRules(isHeld: boolean): void {
    this.rules.active = true;
    this.unschedule(this.hideRules);

    if (isHeld) {
      this.rulesVisibleUntil = clock.now() + MIN_RULES_TIME * 1000;
      return;
    }

    const secondsLeft = (this.rulesVisibleUntil - clock.now()) / 1000;
    this.scheduleOnce(this.hideRules, Math.max(0, secondsLeft));
  }

  private readonly hideRules = () => {
    this.rules.active = false;
  };

  private readonly startNextHand = () => {
    this.SetNextBtnActive(false);
    this.setcloseTime();
    tableClientOrNull(mjClientBase)?.cmd_100(globalData.mySite, ReadyState.ready);
    hub.uiManager.HideFrm('uigamescore');
  };

  private async showRecord(): Promise<void> {
    const savedRecord = tableDataOrNull(mjDataBase)?.recordData;
    const record =
      savedRecord ?? successOrShowFailure(await request(Hall.getFriendRoomScores, { bf_id: globalData.bfID }));
    if (record) showForm('uibfgamerecord', record);
  }
}

/** Fills a panel with a room's rules, in as many columns as they need. */
function fillRules(panel: Node, lines: readonly string[]): void {
  // The lines are spread evenly over the columns.
  const columnCount = Math.ceil(lines.length / MAX_ROWS);
  const rowCount = Math.ceil(lines.length / columnCount);

  const transform = transformOf(panel);
  transform.width = columnCount * RULE_SIZE.width;
  transform.height = rowCount * RULE_SIZE.height + 2 * RULES_PADDING;

  panel.removeChildren();

  const leftEdge = transform.box.x;
  const style = { anchor: [0.5, 1], fontSize: 22, lineHeight: 1.5, color: INK.cream } as const;
  for (let column = 0; column < columnCount; column++) {
    const firstRow = column * rowCount;
    const columnLines = lines.slice(firstRow, firstRow + rowCount);
    const centerX = leftEdge + (column + 0.5) * RULE_SIZE.width;
    buildNode(text(columnLines.join('\n'), { at: [centerX, -RULES_PADDING], ...style }), '', panel);
  }
}

function showPositions(): void {
  if (globalData.mySite < 0) hub.UiToast.showToast('观战无法使用定位功能');
  else eventMananger.sendEvent(GmeventName.g_show_gps);
}
