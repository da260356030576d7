import { FunctionType } from '../../core/config/FunctionType.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { OnOffType } from '../../core/config/OnOffType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { HandResult } from '../../core/wire/hall/coinRooms.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { checkAccountLevel } from '../../hall/main/checkAccountLevel.ts';
import { hub } from '../../hub.ts';
import { leaveDeskIfNeeded } from '../../services/rooms/leaveOffer.ts';
import { currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { recordHandProfit } from '../../table/coins/profit.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { settlementLayout } from '../../table/screens/settlementLayout.ts';
import { uiGamediss } from '../../table/screens/uiGamediss.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../ui/kit/elements/buttons.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { CardData } from '../client/CardData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiPokerDiss: UiPokerDiss;
  }
}

const SEAT_NAMES: Record<number, readonly string[]> = {
  3: ['自己', '下家', '', '上家'],
  4: ['自己', '下家', '对家', '上家'],
};

/** Interval at which the players' rows appear while the window opens, in seconds. */
const ROW_INTERVAL = 0.1;

/** Distances of the first button at the top from the window's right edge, and from each button to the next. */
const BUTTON_ROW = { right: 86, step: 62 } as const;

/** How far the factors move to the right if the player's role is shown in front of them. */
const SPACE_FOR_ROLE = 92;

/** Details in a player's row of the settlement, shown where mahjong games show the player's tiles. */
const detailsLayout = group(
  {},
  {
    'role@Sprite': image(null, { at: [-190, 0], size: [64, 64], hidden: true }),
    'place@Sprite': image(null, { at: [-190, 0], size: [112, 56], hidden: true }),
    'dirtxt@Label': text('', { at: [-90, 0], fontSize: 24, color: INK.second }),
    'pochan@': image('art://tiles/call-pochan', { at: [-90, -20], size: [92, 44], hidden: true }),
    'factors@': autoLayout({ at: [140, 0], size: [360, 70], layout: { kind: 'grid', spacingX: 8, spacingY: 2 } }, {}),
  },
);

/** Settlement of a hand of cards, with a button for the next hand. */
@window('ui_poker://UiPokerDiss', settlementLayout)
export class UiPokerDiss extends uiGamediss {
  /** Text with the multiplier of the win or loss, and with the stake. */
  private sum!: Label;
  private btnTown!: Node;

  override init(node: Node): void {
    super.init(node);
    const labelStyle = { at: [348, 276], anchor: [1, 0.5], fontSize: 20, align: 'right', color: INK.cream } as const;
    this.sum = buildNode(text('', labelStyle), 'bei', this.root).component(Label)!;
    this.btnTown = buildNode(
      roundBtn('art://menu-town', { edge: { right: 210, top: 11 }, size: [52, 52] }),
      'btnTown',
      this.root,
    );
    UIEventListener.Get(this.btnTown).Click(() => checkAccountLevel(FunctionType.town, () => this.visitTown()));
  }

  override reload(done: () => void, result: HandResult): void {
    // The rows are sorted by score. Partners have the same score, so the one who finished first is listed first.
    const byPlace = result.players.toSorted((a, b) => this.placeOf(a.user_id) - this.placeOf(b.user_id));
    super.reload(done, { ...result, players: byPlace });

    const players = byPlace.toSorted((a, b) => b.real_score - a.real_score);
    for (const [index, player] of players.entries()) this.addDetails(this.rows.children[index]!, player);

    this.btndetail.active = !!this.data.multiples;
    this.placeTopButtons();

    const ownResult = players.find(({ user_id }) => user_id === globalData.myUid);
    if (ownResult) recordHandProfit(ownResult, result.is_win === 1, this.data.townRewardData);
    this.sum.text = this.sumText(ownResult?.real_score ?? 0);

    for (const [index, row] of this.rows.children.entries()) popIn(row, ROW_INTERVAL * (index + 1));
  }

  /** Returns the place in which a player finished. Players who still had cards come after all others. */
  private placeOf(uid: number): number {
    const { seats } = this.data.board;
    return seats[mjTools.getUidToSiteInGame(uid)]?.place || seats.length;
  }

  /** Returns the multiplier of the player's win or loss, if it is known, and the stake. */
  private sumText(ownScore: number): string {
    const { golddeposit: stake } = roomRow(currentRoom()) ?? {};
    const stakeText = `底分: ${dovTools.format(stake)}`;

    const multiple = this.timesOf(ownScore);
    if (!multiple) return stakeText;

    const resultText = ownScore >= 0 ? '赢' : '输';
    return `${resultText}${multiple}倍\n${stakeText}`;
  }

  /** Places the buttons next to each other at the top right, and the text about the hand's value to their left. */
  private placeTopButtons(): void {
    this.btnTown.active = this.btnHall.active && onOffManager.getOnff(OnOffType.hall_city);

    const visibleButtons = [this.btnHide, this.btn_share, this.btnTown].filter(({ active }) => active);
    for (const [index, button] of visibleButtons.entries()) {
      const place = button.component(Widget)!;
      place.right = BUTTON_ROW.right + BUTTON_ROW.step * index;
      place.align();
    }

    const leftmostButton = visibleButtons.at(-1)!;
    this.sum.node.x = leftmostButton.x - 38;
  }

  /** Opens the town, where the player can use the items that the hand has earned. */
  private visitTown(): void {
    leaveDeskIfNeeded();
    this.hide();
    eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.scenceManager.enterSelfTownFromGame(), false);
  }

  /** Shows what the player has earned during this stay before leaving the table. */
  protected override leaveTable(): void {
    const hasRecords = globalData.gold_profit_recordList.length > 0;
    if (!hasRecords) {
      super.leaveTable();
      return;
    }

    this.hide();
    showForm('uigameProfit');
  }

  /**
   * Returns no note below the player's sum, because the details in the row already show who is out of coins or has
   * doubled their win.
   */
  protected override resultNoteOf() {
    return null;
  }

  protected get data(): CardData {
    return tableData(CardData);
  }

  /** By how much the stake was multiplied; 0 if the server doesn't send it. */
  protected timesOf(_score: number): number {
    return this.data.times;
  }

  /** Returns the picture of the side that a player was on. */
  protected roleOf(site: Seat): string | null {
    const { landlord } = this.data.board;
    return landlord < 0 ? null : `art://cards/role-${site === landlord ? 'landlord' : 'farmer'}`;
  }

  /** Adds the details of a player to their row, such as where they sat and what has multiplied their result. */
  private addDetails(row: Node, player: HandResult['players'][number]): void {
    const { user_id, real_score: score, init_score: coinsBefore } = player;
    const parts = fieldsOf(buildNode(detailsLayout, 'details', row), detailsLayout);

    const site = mjTools.getUidToSiteInGame(user_id);
    const seatNames = SEAT_NAMES[this.data.board.seats.length];
    parts.dirtxt.text = seatNames?.[mjTools.site_2_index(site)] ?? '';
    this.showRoleAndPlace(parts, site);

    const isBroke = coinsBefore + score <= 0;
    parts.pochan.active = isBroke;
    if (isBroke) parts.dirtxt.node.y = 22;
    this.addFactors(parts.factors, player);
  }

  /** Shows which side a player was on, and in which place they finished. Most games only have one of the two. */
  private showRoleAndPlace({ role, place, factors }: FieldsOf<typeof detailsLayout>, site: Seat): void {
    const { seats, landlord } = this.data.board;
    const hasPlaces = seats.some((seat) => seat.place > 0);

    const rolePicture = this.roleOf(site);
    role.node.active = !!rolePicture;
    if (rolePicture) role.picture = pictureAt(rolePicture);
    // If a row shows both, the role is next to the place, where the factors would cover it.
    if (hasPlaces && rolePicture) {
      role.node.x = 10;
      factors.x += SPACE_FOR_ROLE;
    }

    // In games of two teams, players who still had cards at the end are shown in last place.
    const isTeamGame = landlord < 0;
    const hadCardsLeft = !seats[site]?.place;
    const isLast = hasPlaces && isTeamGame && hadCardsLeft;
    const finalPlace = isLast ? seats.length : (seats[site]?.place ?? 0);
    place.node.active = finalPlace > 0;
    if (finalPlace > 0) place.picture = pictureAt(`art://cards/place-${finalPlace}`);
  }

  /** Lists what has raised the player's own stake, and whether a winner had doubled their win. */
  private addFactors(parent: Node, { user_id, real_score, is_double }: HandResult['players'][number]): void {
    const stakeFactors = user_id === globalData.myUid ? this.data.factors : [];
    for (const [name, factor] of stakeFactors) {
      if (factor > 1) buildNode(badge(`${name} x${factor}`, 'jade'), name, parent);
    }

    const hasDoubledWin = is_double > 0 && real_score > 0;
    if (!hasDoubledWin) return;

    // The server doesn't always send the factor, only that the player has doubled the win.
    const winFactor = Math.max(2, is_double);
    buildNode(badge(`赢分加倍x${winFactor}`, 'red'), 'double', parent);
  }
}

/** Hides a row, shows it after a delay in seconds, and lets it grow for a moment. */
function popIn(row: Node, delay: number): void {
  stopTweens(row);
  row.opacity = 0;
  tween(row).delay(delay).set({ opacity: 255, scale: 0.95 }).to(0.1, { scale: 1.03 }).to(0.1, { scale: 1 }).start();
}
