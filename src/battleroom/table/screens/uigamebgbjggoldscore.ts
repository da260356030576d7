import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { signed } from '../../../table/coins/amounts.ts';
import { mjTools } from '../../../table/mjTools.ts';
import type { Seat, View } from '../../../table/protocol/seats.ts';
import { lettering } from '../../../table/screens/lettering.ts';
import { sumAt } from '../../../table/screens/SeatPlace.ts';
import { floatIn, scoreLayout, sumLook, uigamegoldscore } from '../../../table/screens/uigamegoldscore.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import { make } from '../../../ui/kit/layout.ts';
import { BattleUtils } from '../../model/BattleUtils.ts';
import { itemPicture } from '../../offers/showItem.ts';
import { fanOf } from '../../rules/FanConfig.ts';
import type { battleData } from '../battleData.ts';
import type { BattleScores } from '../payments.ts';
import { linesOf, type ScoreLine } from '../scoreLines.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigamebgbjggoldscore: uigamebgbjggoldscore;
  }
}

/** From how often on a fan fills the screen: the player's own one, and that of another. Less is said in passing. */
const GREAT = { own: 8, other: 32 };
/** Seconds for which a great one is seen, and what is said at a seat. */
const [LARGE, SAID] = [0.9, 0.9];
/** Above the sum. */
const NAME = { own: 66, other: 50 };
/** Above the strip that says who plays for the player. */
const OVER_STRIP = 80;
/** Of a usual sum. */
const WIDTH = 180;
/** Between two lines of a sum, as part of the letters' height. */
const LINE = 1.05;

/** What has been won with, and what it brings: the plain stake, what cards add to it, and what insurance gives back. */
@window('ui_bgbjg://uigamebgbjggoldscore', scoreLayout)
export class uigamebgbjggoldscore extends uigamegoldscore {
  /** That somebody has won is seen already; here is the best of each hand, and the hand goes on meanwhile. */
  override async showHuType({ wins }: BattleScores): Promise<void> {
    const seats = new Set(wins.map(({ site }) => site));
    for (const site of seats) {
      const fan = fanOf(BattleUtils.getHudataToEffert(wins.filter((win) => win.site === site)));
      const isOwn = site === globalData.mySite;
      if (!fan || fan.multiple < 2) continue;
      if (seats.size === 1 && fan.multiple >= (isOwn ? GREAT.own : GREAT.other)) {
        await this.callOut(fan.name, true, LARGE);
        this.reload();
      } else void this.showHuName(mjTools.site_2_index(site), fan.name);
    }
  }

  /** A few words at somebody's seat. */
  async showHuName(view: View, words: string): Promise<void> {
    const still = this.opening();
    const picture = await lettering(words);
    if (!still()) return;
    const [x, y] = this.placeOf(view);
    const place = { at: [x, y + (view === 0 ? NAME.own : NAME.other)] as const };
    const label = picture
      ? image(picture, { ...place, size: [168, 80] })
      : text(words, { ...place, ...sumLook(true, view), fontSize: 38 });
    const node = make(label, 'name', this.root);
    node.setScale(0.9);
    tween(node)
      .to(0.2, { scale: 1 })
      .delay(SAID)
      .to(0.1, { opacity: 0 })
      .call(() => node.destroy())
      .start();
  }

  /** Also of who pays nothing because he is insured. */
  protected override showSums({ players }: BattleScores): void {
    for (const player of players) this.floatScore(player);
  }

  protected override floatScore({ user_id, pays }: BattleScores['players'][number]): Node | null {
    const site: Seat = mjTools.getUidToSiteInGame(user_id);
    const view = mjTools.site_2_index(site);
    const lines = linesOf(pays, (globalData.gameData as battleData).cardsOf(site));
    if (!(view >= 0) || !lines.length) return null;
    if (pays.some(({ playouts_gold }) => playouts_gold)) void this.showHuName(view, '免输');
    const column = make(group({ at: this.placeOf(view) }, {}), 'score', this.root);
    let y = 0;
    for (const [row, line] of lines.entries()) {
      const look = sumLook(line.sum > 0, view);
      // What is added stands smaller below.
      const fontSize = row ? 0.7 * look.fontSize : look.fontSize;
      make(lineLayout(line, { ...look, fontSize }, y), `line${row}`, column);
      y -= LINE * fontSize;
    }
    floatIn(column);
    return column;
  }

  private placeOf(view: View): readonly [x: number, y: number] {
    const [x, y] = sumAt(this.node, view, WIDTH);
    const isCovered = view === 0 && (globalData.gameData as battleData).trusteeshipState;
    return [x, y + (isCovered ? OVER_STRIP : 0)];
  }
}

function lineLayout({ sum, items }: ScoreLine, look: ReturnType<typeof sumLook>, y: number) {
  const side = 1.1 * look.fontSize;
  const icons = items.map((id, at) => [`item${at}`, image(itemPicture(id), { size: [side, side] })] as const);
  const words = text(signed(sum), look);
  return live({ at: [0, y], layout: { spacingX: 4, align: 'middle' } }, { words, ...Object.fromEntries(icons) });
}
