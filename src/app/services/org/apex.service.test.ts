import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { LoadingService } from '../screen/loading.service';
import { PagesService } from '../screen/pages.service';
import { failedRequestMessage } from '../utils/messages';
import { ApexService } from './apex.service';

const call = { loading: 'Guardando...', task: 'grabar el gasto' };
const errorMessage = `Error: ${failedRequestMessage('grabar el gasto')}`;

describe('ApexService', () => {
  const org = useOrg();
  let apex: ApexService;
  beforeEach(() => (apex = TestBed.inject(ApexService)));

  const status = (codigoRespuesta: unknown) => ({ codigoRespuesta, mensajeRespuesta: 'Texto' });

  it.each([
    ['at the top level', status('200')],
    ['at the top level as a number', status(200)],
    ['in a nested object', { wpCod: status('200'), gastos: [] }],
    [
      'in the field "response"',
      { response: { responseCode: '200', responseMessage: '' }, infoImage: [] },
    ],
  ])('finds the status code 200 %s, and returns the response', async (_, body) => {
    await org.answer('ruta', { status: 200, body });
    expect(await apex.get('ruta', call)).toEqual(body);
    expect(org.shownMessages).toEqual([]);
    expect(org.loadingTexts).toEqual([call.loading]);
  });

  it.each([
    ['Error en servicio: Texto', status('404')],
    ['Aviso: Texto', status('500')],
    ['Error en servicio: Texto', { wpCod: status('404') }],
    ['Aviso: Texto', { response: { responseCode: '1', responseMessage: 'Texto' } }],
    ['Aviso: Texto', { respuesta: { mensajeRespuesta: 'Texto' } }],
    [errorMessage, { gastos: [] }],
    [errorMessage, null],
  ])('shows "%s" and returns undefined for the response %j', async (message, body) => {
    await org.answer('ruta', { status: 200, body });
    expect(await apex.post('ruta', {}, call)).toBeUndefined();
    expect(org.shownMessages).toEqual([message]);
  });

  it.each(Object.entries(failures))(
    'shows an error and returns undefined if the request fails: %s',
    async (_, failure) => {
      await org.answer('ruta', failure);
      expect(await apex.post('ruta', {}, call)).toBeUndefined();
      expect(org.shownMessages).toEqual([errorMessage]);
    },
  );

  it.each([
    ['nothing about a failed download', [], (read: () => Promise<unknown>) => read()],
    [
      'that a save has failed at its first download',
      [errorMessage],
      (read: () => Promise<unknown>) => TestBed.inject(LoadingService).during('Guardando…', read),
    ],
  ])('tells a user who has left the page %s', async (_, messages, start) => {
    const pages = TestBed.inject(PagesService);
    await org.answer('ruta', { status: 500, delay: 50 });
    const result = pages.startWork(() => start(() => apex.get('ruta', { task: call.task })));
    vi.spyOn(pages, 'isAwaited').mockReturnValue(false);
    expect(await result).toBeUndefined();
    expect(org.shownMessages).toEqual(messages);
  });

  it('reads null as an empty list, but reports a missing list or a rejection as a failure', async () => {
    const responses = [
      { ...status('200'), gastos: null },
      status('200'),
      { ...status('500'), gastos: null },
    ];
    const results = [];
    for (const body of responses) {
      await org.answer('ruta', { body });
      results.push(await apex.get('ruta', { ...call, requiredLists: ['gastos'] }));
    }
    expect(results).toEqual([{ ...status('200'), gastos: [] }, undefined, undefined]);
    expect(org.shownMessages).toEqual([errorMessage, 'Aviso: Texto']);
  });

  it('shows the org’s reason for a rejection, even if the screen has its own error message', async () => {
    await org.answer('ruta', { status: 400, body: [{ message: 'El gasto está bloqueado' }] });
    await apex.get('ruta', call);
    await apex.get('ruta', { task: { failure: 'Sin gastos' } });
    expect(org.shownMessages).toEqual([
      'Error: Error en la peticion para grabar el gasto: El gasto está bloqueado',
      'Error: Sin gastos\nEl gasto está bloqueado',
    ]);
  });
});
