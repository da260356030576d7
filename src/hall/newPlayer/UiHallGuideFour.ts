/*
 * Shows up to three game cards filled from one config row, and enters a room when a card is tapped
 * or a countdown ends. Each reload clears what was scheduled, matches room ids with descriptions
 * by position, fills or hides the cards, and then starts the countdown for the first room. Both
 * ways of choosing end in `enter`, which hides the window and hands the room id to the desk
 * manager.
 */
import { D } from '../../core/config/D.ts';
import { report } from '../../core/events/report.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { hub } from '../../hub.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text, title, withComponent } from '../../ui/kit/elements/basic.ts';
import { closeBtn, plateTextStyle } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { flag } from '../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { fieldsOf, withOwnFields } from '../../ui/kit/layout.ts';
import { INK, type PlateColor } from '../../ui/kit/palette.ts';
import { buttonPlate } from '../../ui/kit/skins/buttons.ts';
import { type CardColors, cardSkin } from '../main/cardSkin.ts';
import { CARD_COLORS } from '../rooms/coin/roomCard.ts';
import { startSoon } from './startSoon.ts';

const CARD_SIZE = [262, 344] as const;

interface CardStyle {
  /** Drawing of the character who is waiting for the player. */
  figure: string;
  colors: CardColors;
  /**
   * Sets both the plate and the style of the text on it, so that the two match.
   */
  button: PlateColor;
  /** Text of the flag in the corner, if any. */
  flagText?: string;
}

/** Card that offers a game to a new player. */
export const gameCard = withOwnFields(({ figure, colors, button, flagText = '' }: CardStyle) =>
  withComponent(
    group(
      { size: CARD_SIZE },
      {
        skin: image(cardSkin(colors, ...CARD_SIZE, 160), { size: CARD_SIZE }),
        figure: image(`art://${figure}`, { at: [0, 84], size: [170, 180] }),
        'game_name@Label': title('麻将', { at: [0, -30], size: [238, 54], fit: 'shrink', fontSize: 38 }),
        'game_des@Label': text('', { at: [0, -72], size: [238, 30], fit: 'shrink', fontSize: 22, color: INK.cream }),
        plate: image(buttonPlate(button, 58), { at: [0, -128], size: [190, 58] }),
        lb_btn_des: text('马上开始', { at: [0, -125], ...plateTextStyle(button, 28) }),
        tips: flag(flagText, 'red', { at: [-104, 148], hidden: !flagText }),
      },
    ),
    'Button',
    Button,
  ),
);

/**
 * Three cards of 262 with two gaps of 22 take up 830 of the dialog's width of 920, so a wider card
 * or a fourth one needs a larger dialog.
 */
const layout = dialog(
  { size: [920, 540], title: '先玩哪个好呢' },
  {
    games: autoLayout(
      { at: [0, -14], layout: { spacingX: 22 } },
      {
        'one@': gameCard({ figure: 'cat-happy', colors: CARD_COLORS[3]!, button: 'gold', flagText: '推荐' }),
        'two@': gameCard({ figure: 'panda-happy', colors: CARD_COLORS[0]!, button: 'jade' }),
        'three@': gameCard({ figure: 'fox-happy', colors: CARD_COLORS[2]!, button: 'jade' }),
      },
    ),
    'auto_game@Label': text('', { at: [0, -222], fontSize: 22, color: INK.second }),
    'btnClose@': closeBtn(),
  },
);

/**
 * Adds this window to the shared `Forms` interface, so that its name is known to the type checker
 * together with its class.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallGuideFour: UiHallGuideFour;
  }
}

/** Row of `Client_Config` with the offered rooms, a description of each, and the time to choose one, in seconds. */
const CONFIG_ROW = 20;

/** Offers a new player some games to start with, and enters the first one automatically after a countdown. */
@window('hall_newPlayer://UiHallGuideFour', layout)
export class UiHallGuideFour extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(): void {
    // A countdown left from an earlier opening would otherwise keep running beside the new one and
    // could enter its room.
    this.unscheduleAll();

    // If the row is missing, there are no ids, an empty text and 0 seconds, so all cards are
    // hidden and no countdown starts.
    const { globalArry: roomIds = [], globalString = '', globalInt32: seconds = 0 } = D.Client_Config[CONFIG_ROW] ?? {};
    this.showRooms(roomIds, globalString.split('|'));

    const [firstRoom] = roomIds;
    // With 0 seconds or no first room, the window simply waits for a tap.
    if (seconds && firstRoom) this.enterSoon(firstRoom, seconds);
  }

  /** Shows a card for each room that has a description, and hides the other cards. */
  private showRooms(roomIds: readonly number[], descriptions: readonly string[]): void {
    // Ids and descriptions are paired by index. For ids 11, 12, 13 and the text 'a||c', the first
    // and third cards are shown and the second is hidden, because its description is empty.
    // Entries after the third are ignored.
    for (const [index, card] of [this.one, this.two, this.three].entries()) {
      const roomId = roomIds[index];
      const description = descriptions[index];
      const isOffered = !!roomId && !!description;
      card.active = isOffered;
      if (isOffered) this.showRoom(card, roomId, description);
    }
  }

  private enterSoon(roomId: number, seconds: number): void {
    const showSeconds = (secondsLeft: number) => {
      this.auto_game.text = `游戏将在${secondsLeft}S后自动开始...`;
    };
    // The window itself is passed along as the owner of the countdown, which is why
    // `unscheduleAll` in `reload` can stop it.
    startSoon(this, seconds, showSeconds, () => this.enter(roomId));
  }

  private showRoom(card: Node, roomId: number, description: string): void {
    const { game_name, game_des } = fieldsOf(card, gameCard);
    const name = roomRow(roomId)?.rulename;
    // Without a name in the room's row, the card keeps the title it already has, at first the
    // general one from the layout.
    if (name) game_name.text = name;
    game_des.text = description;
    UIEventListener.Get(card).Click(() => {
      // Reported for taps alone; the countdown calls `enter` directly and leaves no such report.
      report('c_enter_button_click', { room_id: roomId });
      this.enter(roomId);
    });
  }

  private enter(roomId: number): void {
    // The window closes first and doesn't wait for the result of entering the room.
    this.hide();
    void hub.deskManager.checkAndEnterGameByRoomId(roomId);
  }
}
