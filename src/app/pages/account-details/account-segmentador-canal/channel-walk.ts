import type { SegmentadorCanal } from '../../../models/segmentation';
import { groupBy } from '../../../services/utils/lists';
import type { Question } from '../segmenter-form/segmenter-form.component';

/**
 * Where the answers lead from the first question of the tree: the questions up to the first that has no answer,
 * and the channel once the last answer gives one. Of several questions that could follow, the first does.
 */
export function channelWalk(
  nodes: SegmentadorCanal[],
  answers: string[],
): { questions: Question[]; channel: string } {
  const following = groupBy(nodes, 'Velmo_fld_parentId__c');
  const questions: Question[] = [];
  let parent = '';
  // Each turn takes an answer, so that it ends even where a tree leads in a circle.
  for (const answer of [...answers, '']) {
    const question = following.get(parent)?.[0];
    if (!question) break;
    const choices = following.get(question.Id) ?? [];
    questions.push({
      field: question.Id,
      title: question.Velmo_fld_concepto__c,
      options: choices.map(({ Id, Velmo_fld_concepto__c }) => ({
        value: Id,
        label: Velmo_fld_concepto__c,
      })),
      answer,
    });
    const chosen = choices.find(({ Id }) => Id === answer);
    if (!chosen) break;
    if (chosen.Velmo_fld_nivelUlt__c) return { questions, channel: chosen.Velmo_fld_canal__c };
    parent = chosen.Id;
  }
  return { questions, channel: '' };
}
