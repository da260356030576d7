import type { Desk } from '../../localhall/Desk.ts';
import { chooseForAbsent } from '../../localhall/mahjong/ComputerPlayer.ts';
import { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { tableClient } from '../../src/core/state/openTable.ts';
import { app } from '../../src/engine/app.ts';
import type { Node } from '../../src/engine/Node.ts';
import { Sprite } from '../../src/engine/widgets/Sprite.ts';
import { hub } from '../../src/hub.ts';
import { mjClientBase } from '../../src/table/client/mjClientBase.ts';
import type { Offer, Option } from '../../src/table/client/offer.ts';
import { Opt_Enum_MJ as Code } from '../../src/table/protocol/codes.ts';
import { serverGame } from '../serverGame.ts';
import { differencesInHandTiles } from './handTiles.ts';
import { difference } from './looks.ts';
import type { SentMessages } from './SentMessages.ts';

/** Names of the buttons for the moves that all games share. */
const BUTTONS: Readonly<Record<number, string>> = {
  [Code.OPT_GUO]: 'guo',
  [Code.OPT_CHI]: 'chi',
  [Code.OPT_PENG]: 'peng',
  [Code.OPT_MGANG]: 'gang',
  [Code.OPT_AGANG]: 'gang',
  [Code.OPT_BGANG]: 'gang',
  [Code.OPT_HU]: 'hu',
};
/** Names of the button for a kong, which differ between games. */
const KONG_BUTTONS = ['gang', 'bu'];
const BUTTON_PATH = 'art://tiles/op-';
const RAYS = 'art://light-rays';
/** Value of `cmd_506` that switches auto-play off. */
const AUTO_PLAY_OFF = 0;
/** How long an offer must be open before it is compared and answered, in seconds. */
const READING_TIME = 0.5;

/**
 * Makes the player's moves, as auto-play would choose them, and compares the offered ones with those that the server
 * allows.
 */
export class OwnMoves {
  readonly differences: string[] = [];
  private secondsOpen = 0;
  readonly stop = app.frameEnd.on((seconds) => this.watch(seconds));

  constructor(
    private readonly desk: Desk,
    private readonly viewerUid: number,
    private readonly messages: SentMessages,
  ) {
    // The time for a question before the first turn may have run out, which switches auto-play on.
    const client = tableClient(mjClientBase);
    if (client.data.trusteeshipState) client.cmd_506(AUTO_PLAY_OFF);
  }

  private watch(seconds: number): void {
    const { offer: openOffer, data } = tableClient(mjClientBase);
    this.secondsOpen = openOffer.isOpen ? this.secondsOpen + seconds : 0;
    if (this.secondsOpen < READING_TIME) return;

    const hand = serverGame(this.desk, MahjongDesk)?.hand;
    const seat = this.desk.players.indexOf(this.viewerUid);
    // The server may have closed the offer just now, for example because another player has won.
    if (!hand?.openChoices.has(seat)) return;

    this.secondsOpen = 0;
    const { optArr: options } = this.messages.latest('OPT_OPERLIST') as Offer;
    const isAutomatic = !!data.autoAnswer(options);
    if (!isAutomatic) this.differences.push(...differencesInButtons(options), ...differencesInHandTiles(hand, seat));

    const { code, tiles } = chooseForAbsent(hand, seat);
    const valuesOf = ({ paiArr }: Option) => paiArr.map(({ paiVal }) => paiVal).join();
    const sameMoves = options.filter(({ operCode }) => operCode === code);
    openOffer.answer(sameMoves.find((option) => valuesOf(option) === tiles.join()) ?? sameMoves[0]!);
  }
}

/** Compares for which kinds of moves there are buttons. Moves that only one game has aren't compared. */
function differencesInButtons(options: readonly Option[]): string[] {
  const panel = hub.uiManager.get_loaded_ui('UiGameOper')?.node;
  const shown = panel?.activeInTree ? buttonsIn(panel.child('root@')!) : [];
  const offered = [...new Set(options.flatMap(({ operCode }) => BUTTONS[operCode] ?? []))];
  const missing = offered.filter((name) => !shown.includes(name));

  const hasOtherMoves = options.some(({ operCode }) => operCode !== Code.OPT_CHU_PAI && !BUTTONS[operCode]);
  const surplus = hasOtherMoves ? [] : shown.filter((name) => !offered.includes(name));
  const hasRays = panel?.activeInTree ? picturesIn(panel).includes(RAYS) : false;
  return [
    ...difference('missing buttons', missing, []),
    ...difference('surplus buttons', surplus, []),
    ...difference('rays behind the button for a win', hasRays, offered.includes('hu')),
  ];
}

function buttonsIn(node: Node): string[] {
  const buttons = picturesIn(node).filter((address) => address.startsWith(BUTTON_PATH));
  const names = buttons.map((address) => address.slice(BUTTON_PATH.length));
  return names.map((name) => (KONG_BUTTONS.includes(name) ? 'gang' : name));
}

function picturesIn(node: Node): string[] {
  const addresses: string[] = [];
  node.walk((child) => {
    const address = child.component(Sprite)?.picture?.address;
    if (address) addresses.push(address);
  });
  return addresses;
}
