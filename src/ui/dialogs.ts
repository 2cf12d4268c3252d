/** Dialogs, questions and panels, whoever has opened them. */
export const DIALOGS = '[role="dialog"], [role="alertdialog"]';
