/*
 * Runs `OtherTopicsService` against a simulated org and compares the records there with the text
 * that the service shows. The tests build on the order of their steps: a draft or an unconfirmed
 * record left by one save decides what the next save sends.
 */
import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { Stores } from '../../../../services/screen/stores';
import { OtherTopicsService } from './other-topics.service';

describe('Text "Otros temas a tratar" of a visit', () => {
  const org = useOrg();
  let topics: OtherTopicsService;

  beforeEach(async () => {
    await org.download();
    topics = TestBed.inject(OtherTopicsService);
  });

  // `save` writes the visit's ID to `Name`, so this finds each record of the visit, including an
  // unwanted second one.
  const readStoredTexts = async () =>
    (await org.client.records('Otros_temas_a_tratar_visita__c'))
      .filter(({ Name }) => Name === 'v1')
      .map((record) => record['Otros_Temas_a_Tratar__c']);
  async function write(text: string): Promise<void> {
    topics.updateDraft('v1', text);
    await topics.save('v1');
  }

  it('is stored in a single record, even after rejected saves and lost responses', async () => {
    // An empty text without a record counts as saved, and no record is created.
    await write('');
    expect(await readStoredTexts()).toEqual([]);

    await org.answer('POST', failures['refused by status']);
    await write('Terraza');
    expect(org.shownMessages).toEqual([
      expect.stringContaining('Error en la peticion para guardar los otros temas a tratar'),
    ]);
    expect(topics.textOf('v1')).toBe('Terraza');

    // The org accepts the text, but the response is lost. Velmo can't find out at once whether the text was
    // saved.
    await org.client.steer({
      answers: [
        { match: 'POST', ...lostResponse },
        { match: 'GET', drop: true },
      ],
    });
    await write('Terraza y carta');
    await org.client.steer({ answers: [] });
    // The record created for the first attempt is sent again with the new text, so no second one
    // appears.
    await write('Terraza, carta y grifos');
    expect(await readStoredTexts()).toEqual(['Terraza, carta y grifos']);

    // The text is replaced, not appended, because the record now counts as the user's own.
    await write('Grifos');
    expect(await readStoredTexts()).toEqual(['Grifos']);
  });

  it("is appended to a text that a colleague has written since the user's sign-in", async () => {
    await org.client.steer({
      records: {
        Otros_temas_a_tratar_visita__c: [{ Name: 'v1', Otros_Temas_a_Tratar__c: 'Carta' }],
      },
    });
    // Only the first PATCH fails. The draft then holds the merged text, and the next save must not
    // put "Carta" in front again.
    await org.answer('PATCH', { ...failures['refused by status'], times: 1 });
    await write('Terraza');
    expect([topics.isRejected('v1'), topics.textOf('v1')]).toEqual([true, 'Carta\nTerraza']);
    await topics.save('v1');
    expect(await readStoredTexts()).toEqual(['Carta\nTerraza']);
    expect(topics.isRejected('v1')).toBe(false);
  });

  it('keeps what the user types during a save, but loses unsaved input at the sign-out', async () => {
    topics.updateDraft('v1', 'Terraza');
    const saved = topics.save('v1');
    // The second call of `save` sends nothing, because the same text is already being saved.
    await topics.save('v1');
    // The first save covers only "Terraza", so its success must not discard this newer text.
    topics.updateDraft('v1', 'Terraza y carta');
    await saved;
    expect(topics.textOf('v1')).toBe('Terraza y carta');
    await topics.save('v1');
    expect(await readStoredTexts()).toEqual(['Terraza y carta']);

    topics.updateDraft('v1', 'Grifos');
    TestBed.inject(Stores).clearAll();
    // If only the draft were cleared, the stored "Terraza y carta" would show here.
    expect(topics.textOf('v1')).toBe('');
  });
});
