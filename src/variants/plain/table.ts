import { mahjong } from '../../table/mahjong.ts';

/** Mahjong as it is played everywhere, without rules of a region. */
export default mahjong({ details: 'UiGameResult' });
