import { tableData } from '../../../core/state/openTable.ts';
import type { HandResult } from '../../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { mjTools } from '../../../table/mjTools.ts';
import type { Seat } from '../../../table/protocol/seats.ts';
import type { PlayerRow } from '../../../table/screens/playerRow.ts';
import { settlementLayout } from '../../../table/screens/settlementLayout.ts';
import { uiGamediss } from '../../../table/screens/uiGamediss.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { addMarketRow } from '../marketRow.ts';
import { zzqData } from '../zzqData.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    zzqGameDiss: zzqGameDiss;
  }
}

/** Settlement of the whole game, with the hands of its last round. */
@window('ui_zzq://zzqGameDiss', settlementLayout)
export class zzqGameDiss extends uiGamediss {
  private players: HandResult['players'] = [];
  private rounds!: Label;

  override init(node: Node): void {
    super.init(node);
    const textStyle = { at: [348, 276], anchor: [1, 0.5], fontSize: 20, color: INK.cream } as const;
    this.rounds = buildNode(text('', textStyle), 'rounds', this.root).component(Label)!;
  }

  override reload(done: () => void, result: HandResult): void {
    this.players = result.players;
    // The amounts are the totals of all rounds, while the hands are only those of the last one.
    this.rounds.text = `${tableData(zzqData).board.round}轮合计`;
    super.reload(done, result);
  }

  /** There are no seats around a table here, so the rows don't name any. */
  protected override seatMark() {
    return undefined;
  }

  protected override addRow(place: Node, site: Seat): PlayerRow {
    const player = this.players.find(({ user_id }) => mjTools.getUidToSiteInGame(user_id) === site);
    const betterPlayers = this.players.filter(({ real_score }) => real_score > (player?.real_score ?? 0));
    return addMarketRow(place, site, player?.rank || 1 + betterPlayers.length);
  }
}
