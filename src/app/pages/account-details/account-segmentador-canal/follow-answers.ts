import type { SegmentadorCanal } from '../../../models/segmentation';
import { groupBy } from '../../../services/utils/lists';
import type { Question } from '../segmenter-form/segmenter-form.component';

/**
 * Follows the answers through the tree of questions, starting at its first question. Returns the questions up
 * to the first unanswered one, and the channel if the answers lead to one. If several questions follow an
 * answer, only the first of them is asked.
 */
export function followAnswers(
  nodes: SegmentadorCanal[],
  answers: string[],
): { questions: Question[]; channel: string } {
  const nodesByParent = groupBy(nodes, 'Velmo_fld_parentId__c');
  const questions: Question[] = [];
  let parent = '';
  // Each step uses one of the answers, so the loop ends even if the tree contains a cycle.
  for (const answer of [...answers, '']) {
    const question = nodesByParent.get(parent)?.[0];
    if (!question) break;
    const choices = nodesByParent.get(question.Id) ?? [];
    questions.push({
      field: question.Id,
      title: question.Velmo_fld_concepto__c,
      options: choices.map(({ Id, Velmo_fld_concepto__c }) => ({
        value: Id,
        label: Velmo_fld_concepto__c,
      })),
      answer,
    });
    const selectedNode = choices.find(({ Id }) => Id === answer);
    if (!selectedNode) break;
    if (selectedNode.Velmo_fld_nivelUlt__c)
      return { questions, channel: selectedNode.Velmo_fld_canal__c };
    parent = selectedNode.Id;
  }
  return { questions, channel: '' };
}
