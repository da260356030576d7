import './UiBfAddGame.ts';
import './UiBfCreate.ts';
import './UiBfFriendList.ts';
import './UiBfJoin.ts';
import './UiBfMain.ts';
import './UiBfMyRoom.ts';
