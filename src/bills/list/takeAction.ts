/*
 * Carries out the RowAction chosen on a card: submitting and deleting go back to the card's
 * callbacks, while rectifying and reviewing open the form of that step.
 */
import { askToDelete } from '@/forms/askToDelete';
import { CREATE_TYPE_RECTIFY, CREATE_TYPE_REVIEW } from '@/framework/constants';
import type { CardProps } from './ListKind';
import type { RowAction } from './rowActions';

/** What the buttons of a card do. */
export const takeAction = ({ kind, entry, onSubmit, onDelete }: CardProps, action: RowAction): void => {
  const { id, inspectionType = '' } = entry.value;
  switch (action) {
    case 'submit':
      return onSubmit(entry.value);
    case 'delete':
      // The deletion is handed over as a callback, so nothing is deleted by this call itself.
      return askToDelete(() => onDelete(entry.value));
    case 'rectify':
      return kind.openStep(null, id, CREATE_TYPE_RECTIFY, inspectionType);
    case 'review':
      return kind.openStep(null, id, CREATE_TYPE_REVIEW, inspectionType);
  }
};
