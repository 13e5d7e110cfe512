import { TestBed } from '@angular/core/testing';
import { MenuController } from '@ionic/angular';
import { useOrg } from '../../../../testing/org';
import { unsavedInput } from '../../../../testing/pending';
import { render } from '../../../../testing/screen';
import { EventDataService } from '../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { EventsService } from '../../../services/screen/events.service';
import { Stores } from '../../../services/screen/stores';
import { ObjetivoResultadoDataService } from '../../../services/visits/objetivo-resultado-data.service';
import { ObjectivesPanelComponent } from './objectives-panel.component';

describe('Objectives panel', () => {
  const org = useOrg();

  it('keeps categories of objectives expanded when it opens again, until another user signs in', async () => {
    Object.assign(TestBed.inject(MenuController), { enable: vi.fn(), open: vi.fn() });
    const panel = render(ObjectivesPanelComponent);
    const open = async () => {
      await org.download();
      await TestBed.inject(PicklistsService).download('Velmo_obj_objetivos__c');
      const type = TestBed.inject(RecordTypeDataService).getRecordTypeByDeveloperName(
        'Velmo_rt_visitaTelematica',
        'Event',
      )!;
      const eventSF = TestBed.inject(EventDataService).createEventObject();
      eventSF.RecordTypeId = type.Id!;
      TestBed.inject(EventsService).event.next({ eventName: 'clickMenuObjetivos', eventSF });
      panel.detectChanges();
      return (panel.nativeElement as HTMLElement).querySelector('details')!;
    };
    const category = await open();
    expect(category.open).toBe(false);
    category.open = true;
    category.dispatchEvent(new Event('toggle'));
    const close = () => panel.componentInstance['panelContent'].set(undefined);
    close();
    panel.detectChanges();
    expect((await open()).open).toBe(true);
    close();
    panel.detectChanges();
    TestBed.inject(Stores).clearAll();
    expect((await open()).open).toBe(false);
  });

  it.each([
    ['is opened again', false],
    ['was closed during the save', true],
  ])(
    'creates an objective only once if the first response was lost, even if the panel %s',
    async (_, isClosed) => {
      const close = vi.fn();
      Object.assign(TestBed.inject(MenuController), { enable: vi.fn(), open: vi.fn(), close });
      await org.download();
      const goals = TestBed.inject(ObjetivoResultadoDataService);
      const eventSF = TestBed.inject(EventDataService)
        .getEvents()
        .find((visit) => !goals.buscarObjetivoPorVisita('59', visit))!;
      const panel = TestBed.createComponent(ObjectivesPanelComponent).componentInstance;
      const open = () =>
        TestBed.inject(EventsService).event.next({ eventName: 'clickMenuObjetivos', eventSF });
      const save = async () => {
        open();
        panel['objetivos'].set(['59']);
        await panel['guardarObjetivo']();
      };
      const readObjectives = () => org.client.records('Velmo_obj_objetivos__c');
      const previousCount = (await readObjectives()).length;

      await org.loseNextCreation();
      const saving = save();
      if (isClosed) panel['panelContent'].set(undefined);
      await saving;
      expect(org.shownMessages).toEqual([expect.stringContaining('guardar el objetivo')]);
      expect(panel['objetivos']()).toEqual(['59']);
      expect(close).not.toHaveBeenCalled();
      expect(unsavedInput()).toMatchObject([{ object: 'Objetivo', operation: 'Crear' }]);
      open();
      panel['choose']([]);
      expect(unsavedInput()).toEqual([]);
      await save();
      expect(close).toHaveBeenCalledOnce();
      expect(await readObjectives()).toHaveLength(previousCount + 1);
      expect(goals.buscarObjetivoPorVisita('59', eventSF)).toBeDefined();

      await save();
      expect(org.shownMessages.at(-1)).toBe(
        'Objetivo duplicado: El objetivo ya existe para esta visita.',
      );
      expect(await readObjectives()).toHaveLength(previousCount + 1);
    },
  );
});
