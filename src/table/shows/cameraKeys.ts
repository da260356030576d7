import type { Stop } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';

interface CameraFilm {
  playAni(site: number, onFilmed: null, move: string): void;
  destroyRender(): void;
}

const MOVES_BY_KEY: Record<string, string | undefined> = {
  0: 'camera_move_on_lookCenterToTop',
  1: 'camera_move_cpg_have',
  2: 'camera_move_cpg_no',
  3: 'camera_move_on_lookRightRotateToTop',
  4: 'camera_move_on_lookSequenceDropToTop',
};

/** In debug builds, the keys 0 to 4 play camera moves over the first seat's hand, and V ends them. */
export const listenCameraKeys = (film: CameraFilm): Stop =>
  keys.typed.on((key) => {
    const move = MOVES_BY_KEY[key];
    if (move) film.playAni(0, null, move);
    else if (key.toLowerCase() === 'v') film.destroyRender();
  });
