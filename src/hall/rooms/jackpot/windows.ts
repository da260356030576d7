import './uijackpot.ts';
import './uijackpotnotes.ts';
import './uijackpotrule.ts';
