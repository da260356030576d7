import './uigamehzxlBtns.ts';
import './uigamehzxlHuType.ts';
import './uigamehzxlLiuShui.ts';
