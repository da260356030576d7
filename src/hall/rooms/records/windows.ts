import './UiBfRecord.ts';
import './UiBfRecordDetail.ts';
import './uiInputNumber.ts';
