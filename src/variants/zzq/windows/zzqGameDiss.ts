import type { Node } from '../../../engine/Node.ts';
import type { HandResult } from '../../../table/handResults.ts';
import { mjTools } from '../../../table/mjTools.ts';
import type { Seat } from '../../../table/protocol/seats.ts';
import type { PlayerRow } from '../../../table/screens/playerRow.ts';
import { settlementLayout } from '../../../table/screens/settlementLayout.ts';
import { uiGamediss } from '../../../table/screens/uiGamediss.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { addMarketRow } from '../marketRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    zzqGameDiss: zzqGameDiss;
  }
}

/** How the whole game ended, with the hands of its last round. */
@window('ui_zzq://zzqGameDiss', settlementLayout)
export class zzqGameDiss extends uiGamediss {
  private players: HandResult['players'] = [];

  override reload(done: () => void, result: HandResult): void {
    this.players = result.players;
    super.reload(done, result);
  }

  protected override addRow(place: Node, site: Seat): PlayerRow {
    const own = this.players.find(({ user_id }) => mjTools.getUidToSiteInGame(user_id) === site);
    const better = this.players.filter(({ real_score }) => real_score > (own?.real_score ?? 0));
    return addMarketRow(place, site, 1 + better.length);
  }
}
