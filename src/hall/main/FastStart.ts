import { D } from '../../core/config/D.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { blinkHint } from '../widgets/blinkHint.ts';

/** The quick-start button: the room that suits the player, and a light that draws attention to the button. */
export class FastStart {
  changci_id = 0;
  private canClickFast = false;

  constructor(
    private readonly label: Label,
    private readonly light: Node,
    private readonly hand: Node,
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

  tap(): void {
    if (this.canClickFast) void hub.deskManager.checkAndEnterGameByRoomId(this.changci_id);
  }

  startBlinking(): void {
    blinkHint(this.light, true);
  }

  stopBlinking(): void {
    blinkHint(this.light, false);
  }

  /** Shows or hides the picture of a hand that points new players to this button. */
  setHandVisible(isVisible: boolean): void {
    const { hand } = this;
    stopTweens(hand);
    hand.active = isVisible;
    if (isVisible) tween(hand).to(0.5, { y: -34 }).to(0.5, { y: -46 }).forever().start();
  }
}
