import { notOpenYet } from './notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    deskManager: {
      /** Enters the table of the room in `entergame`; false when it can't, or when the table is already shown. */
      enter_game_scene(gameId: number): boolean;
      /** The room of the fast start. */
      gethallFastGame(): number;
      last_roomid: number;
      checkAndEnterGameByRoomId(roomId: number): void;
      checkAndEnterGameC10ttlByRoomId(roomId: number, callback?: () => void): void;
    };
  }
}

export const deskManager = {
  enter_game_scene: () => false,
  gethallFastGame: () => 0,
  last_roomid: 0,
  checkAndEnterGameByRoomId: notOpenYet,
  checkAndEnterGameC10ttlByRoomId: notOpenYet,
};
