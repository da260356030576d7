/*
 * Assigns recordings to the sound addresses that the rest of the client plays. It exports nothing
 * and takes effect when it is imported, which must happen before the sounds are requested. The
 * part after "://" in the `audio_bg` entries is the name passed to `playBGM`, so 'back', its
 * default, must stay registered. Several addresses share one recording, and music requested by
 * another name of the same tune keeps playing.
 */
import { registerSounds } from '../../engine/sound/sounds.ts';

/**
 * Three recordings for one address, where the other entries have a single one. The addresses for
 * laying a tile share this array, so a change here affects them all.
 */
const TILE_LAID = ['mj-tile-lay-1', 'mj-tile-lay-2', 'mj-tile-lay-3'];

/** What is heard in more than one part of the client. */
registerSounds({
  'audio_bg://bgm': 'bgm-hall',
  'audio_bg://back': 'bgm-hall',
  'audio_bg://jijia_bgm': 'bgm-hall',
  'audio_bg://c10_bgm': 'bgm-festival',
  'audio_bg://bg_game_2': 'bgm-table',

  'audio_bg://btn3': 'ui-tap',
  'audio_bg://btn2': 'ui-back',
  'audio_bg://reward': 'ui-reward',
  'audio_bg://vip_levelup': 'ui-vip-up',

  'audio_bg://game_start': 'ui-match-found',
  'audio_bg://begin': 'mj-shuffle',
  'audio_bg://saizi': 'mj-dice',
  'audio_bg://fapai': 'mj-tile-draw',
  'audio_bg://qipai': 'mj-tile-draw',
  'audio_bg://paiselect': 'mj-tile-pick',
  'audio_bg://paiclick': 'mj-tile-pick',
  'audio_bg://chupai': TILE_LAID,
  'audio_bg://chupai2': TILE_LAID,
  'audio_bg://chupai_big': TILE_LAID,
  'audio_bg://daopai': 'mj-hand-down',
  'audio_bg://daopu': 'mj-hand-down',
  'audio_bg://hu_carddao': 'mj-hand-down',
  'audio_bg://gangpai': 'mj-kong',
  'audio_bg://card_big': 'mj-kong',
  'audio_bg://showoper': 'mj-your-turn',
  'audio_bg://effoper': 'mj-meld',
  'audio_bg://hupai': 'mj-win',
  'audio_bg://operdianhu': 'mj-win',
  'audio_bg://eff_add_score': 'coin-fly-short',
  'audio_eff://eff_lightning_buhua': 'mj-thunder',
  'audio_eff://eff_lightning_hu': 'mj-thunder',
  'audio_eff://eff_hu_liuguang': 'mj-win-big',
  'audio_eff://eff_out': 'mj-win',
  'audio_eff://eff_fire_hupai': 'mj-win-big',
  'audio_eff://eff_water_hupai': 'mj-rain',
  'audio_eff://eff_pantao_hupai': 'mj-win-big',
  'audio_effect://effDianpao': 'mj-thunder',
  'ui_act://static/rouletteroll': 'ui-wheel-tick',
});
