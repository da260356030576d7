import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../../core/state/openTable.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { wonTilesOf } from '../../../table/board/Board.ts';
import { formatAmount, formatSigned } from '../../../table/coins/amounts.ts';
import { mjTools } from '../../../table/mjTools.ts';
import { closeProfile } from '../../../table/players/playerProfile.ts';
import type { Seat } from '../../../table/protocol/seats.ts';
import { addPlayerRow, fitAmounts, type PlayerRow, setRowState } from '../../../table/screens/playerRow.ts';
import { seatPositionText } from '../../../table/screens/seatPositionText.ts';
import { shareHand } from '../../../table/screens/shareHand.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { hideWindows } from '../../../ui/forms/hideWindows.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, setText } from '../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { autoLayout, numberedKids } from '../../../ui/kit/elements/rows.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { BattleClient } from '../BattleClient.ts';
import { battleData } from '../battleData.ts';
import { factorText, flowList, ownPayments, showPayments } from './flowList.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamebgbjgdiss: uiGamebgbjgdiss;
  }
}

/** The result of a hand for a seat. */
interface Bill {
  site: Seat;
  score: number;
  /** The player's coins after the hand. */
  gold: number;
}

const [GAIN_COLOR, LOSS_COLOR] = ['#8c2305', '#1b5295'];
/**
 * How long the player looks at the result before an offer is requested, and how long its response may take, in seconds.
 */
const [OFFER_DELAY, OFFER_TIMEOUT] = [1.5, 0.6];

const layout = dialog(
  { size: [1120, 628], title: '本局结算', staysOpen: true },
  {
    'rows@': numberedKids(4, () => group({}, {}), { at: [0, 170], step: [0, -105] }),
    'content@ListView': flowList({ at: [-4, 14], size: [1030, 400], hidden: true }),
    'downLayer@': autoLayout(
      { at: [0, -248], layout: { spacingX: 24 } },
      {
        'showLiuShui@': btn('流水', { color: 'jade', size: [150, 72] }),
        'btn_share@': btn('分享', { color: 'jade', size: [150, 72] }),
        'btn_back@': closeOnTap(btn('返回大厅', { color: 'paper', size: [200, 72] })),
        'btnNext@': btn('再来一局', { size: [240, 76] }),
      },
    ),
    'btnHide@': roundBtn('art://glyph-eye', { at: [-500, -248], size: [60, 60] }),
  },
);

/** Returns the payment with the highest factor, whether the player has received or paid it. */
const mostRemarkablePayment = () => ownPayments().toSorted((a, b) => b.beishu - a.beishu)[0];

/** Settlement window: all players' tiles and coins, and what the player has won and paid in the hand. */
@window('ui_bgbjg://uiGamebgbjgdiss', layout)
export class uiGamebgbjgdiss extends formOf(layout) {
  private get client(): BattleClient {
    return tableClient(BattleClient);
  }

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.withSharedCooldown(this.btnNext).Click(() => this.startNextHand());
    UIEventListener.withSharedCooldown(this.btn_back).Click(() => this.leave(), AudioName.btnclose);
    UIEventListener.withSharedCooldown(this.btn_share).Click(() => shareHand());
    UIEventListener.Get(this.showLiuShui).Click(() => this.showList(!this.content.node.active));
    UIEventListener.Get(this.btnHide).Press((isHeld) => {
      this.root.opacity = this.background.opacity = isHeld ? 0 : 255;
    });
  }

  override get mainButton(): Node {
    return this.btnNext;
  }

  override reload(bills: readonly Bill[], _askForOffer?: () => void): void {
    this.showList(false);

    this.showLiuShui.active = ownPayments().length > 0;
    this.btn_share.active = !env.native && !hub.Gh5Sdk.isInIframe();
    // `onPlayShowEnd` shows the buttons.
    this.downLayer.active = false;

    // The user comes first, then the other players in the order of their seats.
    const sortedBills = [...bills].sort((a, b) => mjTools.site_2_index(a.site) - mjTools.site_2_index(b.site));
    const shownRows: PlayerRow[] = [];
    for (const [rowIndex, rowNode] of this.rows.children.entries()) {
      rowNode.removeChildren();
      const bill = sortedBills[rowIndex];
      if (bill) shownRows.push(this.addRow(rowNode, bill));
    }

    fitAmounts(shownRows);

    hideWindows('uigameHitFly', 'uigameDoubleStart', 'uigamebgbjgLiuShui');
  }

  private addRow(rowNode: Node, { site, score, gold }: Bill): PlayerRow {
    const isOwn = site === globalData.mySite;
    const hasGained = score > 0;
    const color = hasGained ? GAIN_COLOR : LOSS_COLOR;
    const row = addPlayerRow(rowNode, site, this.resultWords(site, gold <= 0));

    row.lb_name.color = color;
    row.lb_coins.text = formatAmount(gold);
    row.lb_score.text = formatSigned(score);
    row.lb_score.color = color;

    // A badge shows where the player sits.
    row.target.active = true;
    buildNode(badge(seatPositionText(site), isOwn ? 'gold' : 'jade'), 'dir', row.target);

    if (hasGained) setRowState(row, 'chosen');
    else if (isOwn) setRowState(row, 'read');

    return row;
  }

  /**
   * Describes whether a seat is out of coins, and how many times it has won. For the player's own seat, also describes
   * their most remarkable payment, and which player has paid or received it.
   */
  private resultWords(site: Seat, isOut: boolean): string[] {
    const words: string[] = [];
    if (isOut) words.push('破产');

    const wins = wonTilesOf(tableData(battleData).board.seats[site]!).length;
    if (wins) words.push(`胡${wins}次`);

    const payment = site === globalData.mySite ? mostRemarkablePayment() : undefined;
    if (payment) {
      const { detail, score, from } = payment;
      const reason = detail.replace(/[()]/g, ' ');
      // Empty if several players have paid, for example for a self-drawn win.
      const otherPlayer = from.length === 1 ? seatPositionText(from[0]!) : '';
      // Among several payments, its amount could be mistaken for an explanation of the player's result.
      if (ownPayments().length > 1) words.push('最高番');
      // Without the amount, it would look as if a player who is paid a penalty owed it.
      words.push(reason, factorText(payment), formatSigned(score), otherPlayer);
    }

    return words;
  }

  private showList(showsPayments: boolean): void {
    this.content.node.active = showsPayments;
    this.rows.active = !showsPayments;
    setText(this.showLiuShui, showsPayments ? '牌面' : '流水');
    if (showsPayments) showPayments(this.content, ownPayments());
  }

  override onPlayShowEnd(_bills: readonly Bill[], askForOffer = () => {}): void {
    this.scheduleOnce(askForOffer, OFFER_DELAY);
    // Shows the buttons after the offer has opened, so that a tap meant for a button doesn't hit the offer.
    this.scheduleOnce(() => {
      this.downLayer.active = true;
    }, OFFER_DELAY + OFFER_TIMEOUT);
    closeProfile();
  }

  private startNextHand(): void {
    this.hide();
    hub.uiManager.HideFrm('uiGamebgbjguserflg');
    this.client.showDoubleStartLayer(true);
  }

  private leave(): void {
    this.hide();
    this.client.leave();
  }

  @listen_method([EventName.gold_re_start_match, EventName.gold_match_game])
  onNextHand(): void {
    if (this.node.active) this.hide();
  }
}
