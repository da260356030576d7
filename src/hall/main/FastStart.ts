import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { downloadTable } from '../rooms/downloadTable.ts';
import { blinkHint } from '../widgets/blinkHint.ts';

/** The quick-start button: the room that suits the player, and a hand that points to the button again and again. */
export class FastStart {
  changci_id = 0;
  private canClickFast = false;

  constructor(
    private readonly label: Label,
    private readonly hint: Node,
  ) {}

  /**
   * Disables the button for one second after the hall has appeared, so that a double tap that closes a window doesn't
   * take the player to a table.
   */
  disableBriefly(): void {
    this.canClickFast = false;
    this.label.scheduleOnce(this.enable, 1);
  }

  private readonly enable = () => {
    this.canClickFast = true;
  };

  /** Selects the room that suits the player's balance, and shows its name. */
  chooseRoom(): void {
    this.changci_id = hub.deskManager.gethallFastGame();
    const room = D.roomRule[this.changci_id];
    if (room) this.label.text = `${room.rulename} · ${room.roomname}`;
  }

  /** Downloads the table that the button opens, unless the player has told the browser to save data. */
  async downloadTable(): Promise<void> {
    const room = roomRow(this.changci_id);
    const { connection } = (globalThis.navigator ?? {}) as { connection?: { saveData?: boolean } };
    if (room && !connection?.saveData) await downloadTable(room.gameid);
  }

  tap(): void {
    if (!this.canClickFast) return;
    // Like a tap on a game, this ends the guide for new players, during which the hall shows no announcements.
    globalData.store({ isFirstGuide: false });
    void hub.deskManager.checkAndEnterGameByRoomId(this.changci_id);
  }

  startPointing(): void {
    blinkHint(this.hint, true);
  }

  stopPointing(): void {
    blinkHint(this.hint, false);
  }
}

/** Moves the hand back and forth forever, as if it tapped the button. */
export function startTapping(hand: Node): void {
  const { x, y } = hand;
  tween(hand)
    .to(0.4, { x: x + 10, y: y - 10 })
    .to(0.4, { x, y })
    .forever()
    .start();
}
