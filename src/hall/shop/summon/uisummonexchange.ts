/*
 * Lets the player select a prize, see its details and exchange fragments for it without a further
 * window. The selection is stored as a prize ID and looked up in the current entries, so it
 * survives when the list is rebuilt. `reload` draws the given rows before `load` requests the shop
 * list and draws again; an exchange also ends with `load`. Drawing and selecting both update the
 * details and then the price, which bag changes refresh separately.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { DressCallRow } from '../../../core/state/dress.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { countOf } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { balancePill } from '../../../ui/kit/elements/rewards.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { type AwardRow, SHOWN_BY_SERVER } from '../exchange/awards.ts';
import { type Entry, entriesOf, sortEntries } from '../exchange/entries.ts';
import { awardPrice } from '../exchange/prizeCell.ts';
import { browserParts, pricedCell, showEntry, showPrizeDetails } from './prizeBrowser.ts';
import { explainItem, showItemCount } from './SummonForm.ts';
import { periodText } from './summonRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uisummonexchange: uisummonexchange;
  }
}

const layout = dialog(
  { size: [1100, 640], title: '碎片兑换' },
  {
    ...browserParts(pricedCell),
    'fragments@': balancePill('art://item-fragment', { at: [30, 216], size: [156, 42], plus: false }),
    'btn_buy@': priceBtn({ at: [330, -224], size: [250, 70] }),
  },
);

/** Window where players exchange the fragments from prize draws for prizes. */
@window('hall_summon://uisummonexchange', layout)
export class uisummonexchange extends formOf(layout) {
  private awards: readonly AwardRow[] = [];
  private entries: Entry[] = [];
  /** Id of the prize that the player has selected; 0 if they haven't selected any yet. */
  private chosen = 0;
  /**
   * Null until the first `reload`. Kept for the rule button, which reads the help address from it
   * when tapped.
   */
  private row: DressCallRow | null = null;

  /** Until the player selects a prize, this is the first one. Which one that is can change when the list has loaded. */
  private get selectedEntry(): Entry | undefined {
    // If prize 7 moves from the third place to the first, it is still found by its ID. An ID that
    // matches no entry leads to the first entry, and an empty list gives undefined.
    return this.entries.find(({ award }) => award.prize_id === this.chosen) ?? this.entries[0];
  }

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_rule).Click(() => showForm('UiActRule', { url: this.row?.helpinfo }));
    UIEventListener.Get(this.btn_buy).Click(() => void this.exchange());
    UIEventListener.Get(this.fragments).Click(() =>
      explainItem(this.selectedEntry?.award.cost_item_id ?? 0, this.fragments),
    );
  }

  override reload(awards: readonly AwardRow[], row: DressCallRow): void {
    this.awards = awards;
    this.row = row;
    // Must be reset before `draw`, which marks the selected cell; otherwise a selection from an
    // earlier opening could carry over.
    this.chosen = 0;
    this.leftTime.text = periodText(row);
    this.draw();
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  @listen_method(EventName.on_bag_itemChange)
  showPrices(): void {
    const entry = this.selectedEntry;
    if (!entry || !this.node.active) return;

    const { award, record } = entry;
    const ownedCount = countOf(award.cost_item_id);
    showItemCount(this.fragments, award.cost_item_id, ownedCount);

    // Both fields of the record must allow the exchange, or the button disappears. Too few
    // fragments only grey out the price.
    const canExchange = record.can_ex === 1 && record.possess === 0;
    this.btn_buy.active = canExchange;
    showPrice(this.btn_buy, awardPrice(award), { isGreyedOut: ownedCount < award.cost_item_num });
  }

  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    await hub.duihuanManager.getDuihuanShopList();
    // The response isn't examined: even without one, the list is rebuilt from the same award rows.
    if (isCurrent()) this.draw();
  }

  /** Shows the prizes. The selected prize stays selected even if its position in the list has changed. */
  private draw(): void {
    // The sorted entries must be stored before the list is shown, because each cell is compared
    // with `selectedEntry`, which searches this array.
    this.entries = sortEntries(entriesOf(this.awards));
    this.prizes.show('prizes', this.entries, (cell, entry) => {
      showEntry(cell, entry, { isChosen: entry === this.selectedEntry });
      UIEventListener.forQuickTaps(cell).Click(() => this.choose(entry));
    });
    this.showSelectedPrize();
  }

  private choose(entry: Entry): void {
    this.chosen = entry.award.prize_id;
    // The entries themselves are unchanged, but the cells need an update so that the mark moves to
    // the new selection.
    this.prizes.notifyUpdate();
    this.showSelectedPrize();
  }

  private showSelectedPrize(): void {
    const entry = this.selectedEntry;
    if (!entry) return;
    showPrizeDetails(this, entry.item, entry.award.prize_icon);
    this.showPrices();
  }

  private async exchange(): Promise<void> {
    const award = this.selectedEntry?.award;
    // The balance is checked again at the tap. With too few fragments, the method ends without a
    // message or a request.
    if (!award || countOf(award.cost_item_id) < award.cost_item_num) return;

    // Fixes the selection even if it was just the default first entry. Otherwise, if the reloaded
    // list put another prize first, the selection would jump to it.
    this.chosen = award.prize_id;
    const isCurrent = this.trackOpening();
    await hub.duihuanManager.duihuan(award, null, null, SHOWN_BY_SERVER);
    // Reloads only if this opening is still current, whatever the exchange call returned.
    if (isCurrent()) await this.load();
  }
}
